import type { ComponentType } from 'react'

import type { PerformanceStandardRule } from '@/api'
import type { CellCoords, EventValue, Field } from '@/forms/engine'

import type { ItemLocation } from '../../items'
import type { HeldValue } from '../../values'

/**
 * What an input gets, whatever the type of its field. Around it, `Field` draws the label, the instructions and the error.
 *
 * An input shows `value` and gives what the user chose to `onChange`, at once. One that is typed in is a `TypedInput`, or
 * takes its text props from `useTypedText`: that keeps a half-typed text from being lost, and from drawing more than the
 * input. `fieldTypes.tsx` names the input of each type; a control that knows no fields gets its props there.
 */
export interface FieldInputProps {
  /** As the form defines it, in the server's words: `name`, `formItemType`, `properties`. */
  field: Field
  /** What the form holds now. `asText` reads it as text. */
  value: HeldValue | undefined
  /** Writes what the user entered. The form is checked and calculated after it. */
  onChange: (value: EventValue) => void

  /** The field's name in the user's language, which screen readers say. */
  label: string
  /** The choices that the form offers now, in that language; none for a field without options. */
  translatedOptions: readonly TranslatedOption[] | undefined
  /** The entry is locked, or this user may not enter the field. */
  readOnly: boolean
  hasError: boolean
  /** Gives values their colours. */
  performanceStandardRule: PerformanceStandardRule | undefined

  /** Where the form holds the value: of a cell, "Load[2]". */
  path: string
  /** Of the cell that is edited, in a table or a group entry. */
  coords?: CellCoords | undefined
  /** Where the field stands on the screen, for returning to it. */
  location?: ItemLocation | undefined
  autoFocus?: boolean | undefined
  /** Goes on to the next field, from the keyboard. */
  onNext?: (() => void) | undefined
}

export type FieldInput = ComponentType<FieldInputProps>

export interface TranslatedOption {
  /** What is stored. */
  value: string
  label: string
}
