import { isRecord } from '@/api'

/** What a member of a record holds is replaced as a whole, so its text holds for as long as the value does. */
const texts = new WeakMap<object, string>()

function textOf(value: unknown) {
  if (typeof value !== 'object' || value === null) return JSON.stringify(value)
  const text = texts.get(value) ?? JSON.stringify(value)
  texts.set(value, text)
  return text
}

/**
 * The JSON text of a record. An account's record holds forms and entries by the hundred: whatever hasn't changed since it
 * was written last isn't written out again.
 */
export function writeRecord(record: unknown) {
  if (!isRecord(record) || Array.isArray(record)) return JSON.stringify(record)
  const members = Object.entries(record).filter(([, value]) => value !== undefined)
  return `{${members.map(([name, value]) => `${JSON.stringify(name)}:${textOf(value)}`).join(',')}}`
}
