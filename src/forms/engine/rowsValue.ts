const MARKER = '#!MULTI_ROW!#'
const SEPARATOR = '~~'

/** Areas of the body and codes of injuries are stored as rows in one text. Some clients leave the marker out. */
export const readRows = (value: string): readonly string[] => value.replace(MARKER, '').split(SEPARATOR).filter(Boolean)

export const writeRows = (rows: readonly string[]) => MARKER + rows.join(SEPARATOR)
