/*
 * Chooses the options for a group of radio rows and leaves drawing and presses to `ChoiceRows`.
 * The choice isn't kept here: `value` decides which row is marked, so the parent must store what
 * `onChange` reports.
 */
import type { ViewProps } from 'react-native'

import { type ChoiceOption, ChoiceRows } from './ChoiceRows'

/**
 * The label doubles as the value, so a press on "Yes" reports the string "Yes", not a boolean.
 */
const withLabels = (values: readonly string[]) => values.map((value) => ({ value, label: value }))

/** Questions whose answers are the same in every form and every language. */
const FIXED_OPTIONS = {
  'True / False': withLabels(['True', 'False']),
  'Yes / No': withLabels(['Yes', 'No']),
}

interface RadioButtonSelectProps extends Omit<ViewProps, 'children'> {
  type?: 'Single Selection' | keyof typeof FIXED_OPTIONS | undefined
  /**
   * Used for "Single Selection" alone; the other types bring their own.
   */
  translatedOptions?: readonly ChoiceOption[] | undefined
  value: ChoiceOption['value']
  onChange: (value: string | number) => void
  readOnly?: boolean | undefined
  /**
   * Goes on to `ChoiceRows` with the view props.
   */
  hasError?: boolean | undefined
}

/** One of a few options, all of them in view. */
export const RadioButtonSelect = ({
  type = 'Single Selection',
  translatedOptions,
  value,
  onChange,
  readOnly = false,
  ...box
}: RadioButtonSelectProps) => (
  <ChoiceRows
    isChosen={(option) => option === value}
    onPressOption={onChange}
    options={type === 'Single Selection' ? translatedOptions : FIXED_OPTIONS[type]}
    readOnly={readOnly}
    role="radiogroup"
    rowRole="radio"
    rowTestID="radio-button"
    {...box}
  />
)
