/*
 * Sorts fields by the kind of value their type holds, with text for a type without an entry.
 */
import { fieldType, type ValueKind } from '../src/forms/engine/FormItemTypes.ts'
import type { Field } from './fields.ts'

export const kindOf = ({ type }: Field): ValueKind => fieldType(type)?.holds ?? 'text'

const NUMERIC: ReadonlySet<ValueKind> = new Set(['number', 'wholeNumber', 'duration'])

export const isNumeric = (field: Field) => NUMERIC.has(kindOf(field))
