import { diagnoses, type Diagnosis, type Translate } from '@/i18n'

export type PickerMode = 'injury' | 'other' | 'illness'

/** A diagnosis, and the region or group that holds it: the first letter of a code doesn't always tell. */
export interface PlacedDiagnosis {
  diagnosis: Diagnosis
  region: Diagnosis
}

const BY_CODE = new Map<string, PlacedDiagnosis[]>()

function place(diagnosis: Diagnosis, region: Diagnosis) {
  const namesakes = BY_CODE.get(diagnosis.code)
  if (namesakes) namesakes.push({ diagnosis, region })
  else BY_CODE.set(diagnosis.code, [{ diagnosis, region }])
  diagnosis.subValues?.forEach((below) => place(below, region))
}
for (const region of [...diagnoses.injuries, ...diagnoses.other]) place(region, region)

/** Some diagnoses share a code. The text tells which is meant; any other wording means the first. */
export function findDiagnosis(code: string, text: string) {
  const namesakes = BY_CODE.get(code)
  return namesakes?.find(({ diagnosis }) => diagnosis.value === text) ?? namesakes?.[0]
}

/** The region that is called so in stored entries: "Knee". */
export const findRegion = (name: string) =>
  diagnoses.injuries.find(({ value }) => value === (name === 'Lumbar Spine' ? 'Lumbar' : name))

/** The catalogue has one text for each code. Of diagnoses that share one, the later show their own. */
export function diagnosisText({ code, value }: Diagnosis, t: Translate) {
  const first = BY_CODE.get(code)?.[0]?.diagnosis
  return first?.value === value ? t(`form.osics.diagnosis.${code}`) : value
}

/** Neck, abdomen, spine, pelvis, hip and knee: their injuries are neither in front nor behind. */
const WITHOUT_ASPECT = new Set(['NXXX', 'OXXX', 'DXXX', 'LXXX', 'BXXX', 'GXXX', 'KXXX'])

export const hasAspect = (region: Diagnosis) => !WITHOUT_ASPECT.has(region.code)
