/** `Array.isArray`, which would forget what a read-only list holds. */
export const isList = (value: unknown): value is readonly unknown[] => Array.isArray(value)

/** Nobody has entered anything, or it was taken out again: an entry tells none of these from the others. */
export const isEmpty = (value: unknown): value is null | undefined | '' =>
  value === null || value === undefined || value === ''

/** What a record holds under a name that people have given: "constructor" is one like any other. */
export const valueUnder = <Value>(record: Readonly<Record<string, Value>> | null | undefined, name: string) =>
  record && Object.hasOwn(record, name) ? record[name] : undefined

/** A row that was added holds a blank until it is calculated: that is no value, and no 0. */
export const isFilled = (value: unknown): value is string | number =>
  typeof value === 'number' || (typeof value === 'string' && value.trim() !== '')
