import { createContext, useContext } from 'react'
import { Platform } from 'react-native'

/** What stands around an input and belongs to it. */
export interface InputNotes {
  /** What is asked. */
  label?: string | undefined
  /** The label as a sentence, for a question that has to be answered. */
  requiredLabel?: string | undefined
  hasError?: boolean | undefined
  /** What is wrong with the value, or else why nobody can enter one. */
  note?: string | undefined
  /** Of the element that shows the note. */
  noteId?: string | undefined
}

/** For a window that opens from an input and holds inputs of its own. */
export const NO_NOTES: InputNotes = {}

export const InputNotesContext = createContext(NO_NOTES)

/** To these, browsers let an input add that it is required. Any other says so by its name. */
const CAN_BE_REQUIRED = new Set(['checkbox', 'combobox', 'radiogroup', 'textbox'])
const CAN_BE_INVALID = new Set([...CAN_BE_REQUIRED, 'slider'])

/**
 * What an input within a `LabeledInput` tells screen readers beside its value. Each input spreads it on its control. An
 * input of several controls gives each a name of its own.
 */
export function useInputNotes(role: string, ownName?: string): object {
  const { label, requiredLabel, hasError = false, note, noteId } = useContext(InputNotesContext)
  const name = ownName ?? label
  if (Platform.OS !== 'web') return { 'aria-label': name, accessibilityHint: note ?? requiredLabel }
  const isRequired = requiredLabel !== undefined
  const canBeRequired = CAN_BE_REQUIRED.has(role)
  return {
    'aria-label': isRequired && !canBeRequired && name === label ? requiredLabel : name,
    'aria-describedby': note && noteId,
    'aria-invalid': (hasError && CAN_BE_INVALID.has(role)) || undefined,
    'aria-required': (isRequired && canBeRequired) || undefined,
  }
}
