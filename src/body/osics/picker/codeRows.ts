import { sortStrings } from '@/forms/engine'
import { diagnoses, type Diagnosis, matcherOf, type Translate } from '@/i18n'

import { diagnosisText, type PickerMode } from '../diagnosisTree'

/** A trail of diagnoses, the region first. Codes alone wouldn't do: a trail can hold one twice. */
export type Trail = readonly Diagnosis[]

export interface CodeRow {
  diagnosis: Diagnosis
  /** What it belongs to. */
  above: Trail
}

/** Where a picker begins: at all regions or groups, or within one. */
export const firstTrail = (mode: PickerMode, regionCode: string | undefined): Trail =>
  mode === 'illness'
    ? diagnoses.other.filter(({ code }) => code === 'MXXX')
    : diagnoses.injuries.filter(({ code }) => code === regionCode)

function diagnosesBelow(trail: Trail, mode: PickerMode) {
  const last = trail.at(-1)
  if (last) return last.subValues ?? []
  return mode === 'injury' ? diagnoses.injuries : diagnoses.other
}

/** The level below a trail, by the alphabet. */
export function listLevel(trail: Trail, mode: PickerMode, t: Translate): readonly CodeRow[] {
  return diagnosesBelow(trail, mode)
    .map((diagnosis) => ({ diagnosis, above: trail, text: diagnosisText(diagnosis, t) }))
    .toSorted((one, other) => sortStrings(one.text, other.text))
}

/** Rows whose code or text holds what is searched, at any depth, each below what it belongs to. */
export function searchRows(rows: readonly CodeRow[], search: string, t: Translate): readonly CodeRow[] {
  const matches = matcherOf(search)

  const find = (row: CodeRow): CodeRow[] => {
    const above = [...row.above, row.diagnosis]
    const found = (row.diagnosis.subValues ?? []).flatMap((diagnosis) => find({ diagnosis, above }))
    return found.length > 0 || matches(row.diagnosis.code, diagnosisText(row.diagnosis, t)) ? [row, ...found] : []
  }
  return rows.flatMap(find)
}
