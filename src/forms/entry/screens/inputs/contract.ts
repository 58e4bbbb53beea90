import type { ComponentType } from 'react'

import type { PerformanceStandardRule } from '@/api'
import type { CellCoords, EventValue, RowErrors } from '@/forms/engine'

import type { FieldItem, ItemLocation } from '../../items'
import type { HeldValue } from '../../values'

export interface TranslatedOption {
  /** What is stored. */
  value: string
  label: string
}

/** What a field's wrapper gives to its input, whatever the type: the field, and what the form holds of it now. */
export interface FieldInputProps extends Omit<FieldItem, 'key'> {
  value: HeldValue | undefined
  /** Writes the value and marks the field as touched. The wrapper has it checked and calculated with. */
  onChange: (value: EventValue) => void
  /** The options that may be chosen now; none for a field without options. */
  translatedOptions: readonly TranslatedOption[] | undefined
  /** The entry is locked, or this user may not enter the field. */
  readOnly: boolean
  hasError: boolean
  performanceStandardRule: PerformanceStandardRule | undefined
  multiRowsFieldError: RowErrors
  location?: ItemLocation | undefined
  /** Of the cell that is edited, in a table or a group entry. */
  coords?: CellCoords | undefined
  autoFocus?: boolean | undefined
  isBottomSheet?: boolean | undefined
}

export type FieldInput = ComponentType<FieldInputProps>
