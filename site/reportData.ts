import type { EventJSONValue, ReportData } from '../src/api/records.ts'
import { cellReader, siteDate } from './cellText.ts'
import type { Organisation } from './organisation.ts'

export interface ReportColumns {
  fieldNames: readonly string[]
  showsAbout: boolean
  showsBy: boolean
}

/** Entries as the table of a report: a line for each row of an entry that holds one of the fields. */
export const reportData = (
  organisation: Organisation,
  entries: readonly EventJSONValue[],
  { fieldNames, showsAbout, showsBy }: ReportColumns,
): ReportData => {
  const nameOf = (id: unknown) => {
    const user = organisation.people.find((person) => person.user.id === Number(id))?.user
    return user ? `${user.firstName} ${user.lastName}` : ''
  }
  const formId = Number(entries[0]?.formId)
  const textOf = cellReader(
    organisation,
    organisation.forms.find(({ schema }) => schema.id === formId),
  )
  const names = ['Date', ...(showsAbout ? ['About'] : []), ...(showsBy ? ['by'] : []), ...fieldNames]
  const lines = entries.flatMap((entry) =>
    Object.values(entry.rows)
      .filter((row, index) => index === 0 || fieldNames.some((name) => row[name]))
      .map((row) => ({
        id: Number(entry.id),
        cells: [
          siteDate(organisation, entry.startTime),
          ...(showsAbout ? [nameOf(entry.userId)] : []),
          ...(showsBy ? [nameOf(entry.enteredBy)] : []),
          ...fieldNames.map((name) => textOf(row, name)),
        ],
      })),
  )
  return {
    indexToName: Object.fromEntries(names.map((name, index) => [String(index), name])),
    nameToIndex: Object.fromEntries(names.map((name, index) => [name, index])),
    rows: lines.map(({ cells }) => cells),
    ids: lines.map(({ id }) => id),
    totalRowCount: lines.length,
  }
}
