import { abdomen } from './abdomen'
import { abnormalities } from './abnormalities'
import { ankle } from './ankle'
import { buttockAndPelvis } from './buttockAndPelvis'
import { chest } from './chest'
import { consultations } from './consultations'
import { disabledAthletes } from './disabledAthletes'
import { elbow } from './elbow'
import { foot } from './foot'
import { forearm } from './forearm'
import { head } from './head'
import { hipAndGroin } from './hipAndGroin'
import { knee } from './knee'
import { lowerLeg } from './lowerLeg'
import { lumbar } from './lumbar'
import { medicalIllness } from './medicalIllness'
import { neck } from './neck'
import { paediatric } from './paediatric'
import { postSurgical } from './postSurgical'
import { shoulder } from './shoulder'
import { thigh } from './thigh'
import { thoracicSpine } from './thoracicSpine'
import { unspecified } from './unspecified'
import { upperArm } from './upperArm'
import { wrist } from './wrist'

/**
 * The diagnoses of injuries and illnesses, a file for each region of the body or group. A line holds a code and its text,
 * and stands deeper than what it belongs to. Stored entries hold these texts: a changed one no longer fits them, not even
 * with one blank less.
 */
const outlines = {
  injuries: [
    head,
    neck,
    shoulder,
    upperArm,
    elbow,
    forearm,
    wrist,
    chest,
    abdomen,
    thoracicSpine,
    lumbar,
    buttockAndPelvis,
    hipAndGroin,
    thigh,
    knee,
    lowerLeg,
    ankle,
    foot,
  ],
  other: [unspecified, abnormalities, paediatric, disabledAthletes, postSurgical, medicalIllness, consultations],
}

export interface Diagnosis {
  code: string
  /** As entries store it. */
  value: string
  subValues?: Diagnosis[]
}

const LINE = /^( *)(.+?) = (.+)$/gm

function readOutline(outline: string): Diagnosis {
  const holder = { code: '', value: '', subValues: [] as Diagnosis[] }
  /** The last node of each depth. */
  const path: Diagnosis[] = [holder]
  for (const [, indent = '', code = '', value = ''] of outline.matchAll(LINE)) {
    const depth = indent.length / 2 + 1
    const parent = path[depth - 1] ?? holder
    const diagnosis = { code, value }
    path[depth] = diagnosis
    parent.subValues = [...(parent.subValues ?? []), diagnosis]
  }
  return holder.subValues[0] ?? holder
}

/** In the order in which they are browsed. */
export const diagnoses = {
  injuries: outlines.injuries.map(readOutline),
  other: outlines.other.map(readOutline),
}

export type DiagnosisTexts = Record<`form.osics.diagnosis.${string}`, string>

/** A code that stands in several places has the text of the first. */
export const diagnosisTexts: DiagnosisTexts = { 'form.osics.diagnosis.LXXX-alt': 'Lumbar Spine' }

function collectTexts({ code, value, subValues = [] }: Diagnosis) {
  diagnosisTexts[`form.osics.diagnosis.${code}`] ??= value
  subValues.forEach(collectTexts)
}
for (const root of [...diagnoses.injuries, ...diagnoses.other]) collectTexts(root)
