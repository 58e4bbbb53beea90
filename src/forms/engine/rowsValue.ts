const MARKER = '#!MULTI_ROW!#'
const SEPARATOR = '~~'

/** Areas of the body and codes of injuries are stored as rows in one text. Some values lack the marker. */
export const readRows = (value: string): readonly string[] => value.replace(MARKER, '').split(SEPARATOR).filter(Boolean)

export const joinRows = (rows: readonly string[]) => rows.join(SEPARATOR)

export const writeRows = (rows: readonly string[]) => MARKER + joinRows(rows)
