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

/** The catalogue has one text for each code. Of diagnoses that share one, the later show their own. */
export function diagnosisText({ code, value }: Diagnosis, t: Translate) {
  const first = BY_CODE.get(code)?.[0]?.diagnosis
  return first?.value === value ? t(`form.osics.diagnosis.${code}`) : value
}

const MEDICAL_ILLNESS = diagnoses.other.filter(({ code }) => code === 'MXXX')

/** Where a picker begins: the diagnoses that it lists first, and what they belong to. */
export const PICKER_ROOTS: Readonly<Record<PickerMode, { list: readonly Diagnosis[]; above: readonly Diagnosis[] }>> = {
  injury: { list: diagnoses.injuries, above: [] },
  other: { list: diagnoses.other, above: [] },
  illness: { list: MEDICAL_ILLNESS.flatMap(({ subValues = [] }) => subValues), above: MEDICAL_ILLNESS },
}
