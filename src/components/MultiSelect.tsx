import type { ViewProps } from 'react-native'

import { type ChoiceOption, ChoiceRows } from './ChoiceRows'

interface MultiSelectProps extends Omit<ViewProps, 'children'> {
  translatedOptions?: readonly ChoiceOption[] | undefined
  /** The chosen values in the order in which they were chosen, with "|" between them. */
  value: string | null | undefined
  onChange: (value: string) => void
  readOnly?: boolean | undefined
  hasError?: boolean | undefined
}

/** Any number of a few options, all of them in view. */
export const MultiSelect = ({ translatedOptions, value, onChange, readOnly = false, ...box }: MultiSelectProps) => {
  const chosen = value ? value.split('|') : []
  const toggle = (option: string) => {
    const place = chosen.indexOf(option)
    onChange((place === -1 ? [...chosen, option] : chosen.toSpliced(place, 1)).join('|'))
  }
  return (
    <ChoiceRows
      isChosen={(option) => chosen.includes(String(option))}
      onPressOption={(option) => toggle(String(option))}
      options={translatedOptions}
      readOnly={readOnly}
      role="group"
      rowRole="checkbox"
      rowTestID="multiselect"
      {...box}
    />
  )
}
