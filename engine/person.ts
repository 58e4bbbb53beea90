/*
 * Reads single details from a person's record for fields that show them. Null means that the
 * record has no usable value, undefined that the detail itself is unknown.
 */
import { writeDay } from './dates.ts'
import type { Value } from './values.ts'

/** The record of the person whom an entry is about. */
export interface Person {
  id?: number | string
  /** Milliseconds. */
  dateOfBirth?: number | null
  [member: string]: unknown
}

/**
 * Checks the type because 0 is a birthday too, the first day of 1970.
 */
export const birthdayOf = ({ dateOfBirth }: Person) => (typeof dateOfBirth === 'number' ? new Date(dateOfBirth) : null)

const DETAILS: ReadonlyMap<string, string> = new Map([
  ['First Name', 'firstName'],
  ['Middle Name', 'middleNames'],
  ['Last Name', 'lastName'],
  ['Known As', 'knownAs'],
  ['Username', 'username'],
  ['Email', 'emailAddress'],
  ['Language', 'language'],
])

const SEXES = ['Male', 'Female']

/** Undefined for details that this engine doesn't know. */
export function personalDetail(person: Person, detail: string): Value | undefined {
  if (detail === 'Date of Birth') {
    const birthday = birthdayOf(person)
    return birthday && writeDay(birthday).replace(/\//g, '-')
  }
  // 0 is Male and 1 Female; a missing member becomes -1, which finds nothing and gives null.
  if (detail === 'Sex') return SEXES[Number(person['sex'] ?? -1)] ?? null
  const member = DETAILS.get(detail)
  if (member === undefined) return undefined
  const value = person[member]
  return typeof value === 'string' && value ? value : null
}
