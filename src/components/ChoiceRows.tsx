import { View, type ViewProps } from 'react-native'

import { styled, useTheme } from '@/theme'

import { CheckboxMark } from './CheckboxMark'
import { useInputNotes } from './InputNotes'
import { radioKeys } from './radioKeys'
import { RadioMark } from './RadioMark'
import { Body } from './texts'
import { Touchable } from './Touchable'

export interface ChoiceOption {
  /** What is stored. An option without a value is shown, but can't be chosen. */
  value?: string | number | null | undefined
  label: string
}

interface ChoiceRowsProps extends Omit<ViewProps, 'children'> {
  /** One of them can be chosen, or any number. */
  rowRole: 'radio' | 'checkbox'
  /** What the test identifiers of the rows begin with. */
  rowTestID: string
  options: readonly ChoiceOption[] | undefined
  isChosen: (value: string | number) => boolean
  onPressOption: (value: string | number) => void
  readOnly: boolean
  hasError?: boolean | undefined
}

const Box = styled(View, 'm-[1px] rounded-md border border-grayscale-600 bg-grayscale-900', {
  hasError: 'border-danger-300',
  readOnly: 'border-grayscale-800 bg-accent-900',
})
const Row = styled(Touchable, 'flex-row items-center min-h-12 px-3 py-2', {
  isFirst: 'rounded-t-md',
  isLast: 'rounded-b-md',
  isChosen: 'bg-grayscale-800',
})

/** What was chosen stays easy to read when it can't be changed. */
const labelColor = (checked: boolean, disabled: boolean) => {
  if (!disabled) return 'text-grayscale-100'
  return checked ? 'text-grayscale-300' : 'text-grayscale-500'
}

const hasValue = (value: ChoiceOption['value']): value is string | number =>
  value !== undefined && value !== null && value !== ''

/** All options one under the other, each with its mark. */
export const ChoiceRows = ({
  rowRole,
  rowTestID,
  options,
  isChosen,
  onPressOption,
  readOnly,
  hasError,
  'aria-label': name,
  ...box
}: ChoiceRowsProps) => {
  const notes = useInputNotes(rowRole === 'radio' ? 'radiogroup' : 'group', name)
  const { applyStyle } = useTheme()
  // What is offered can depend on another field: until that is filled in there is nothing to frame.
  if (!options?.length) return null
  const chosen = options.findIndex(({ value }) => hasValue(value) && isChosen(value))
  const first = options.findIndex(({ value }) => hasValue(value))
  const keys = rowRole === 'radio' ? radioKeys(chosen === -1 ? first : chosen) : null
  return (
    <Box hasError={hasError} readOnly={readOnly} {...notes} {...keys?.group} {...box}>
      {options.map(({ value, label }, index) => {
        const checked = hasValue(value) && isChosen(value)
        const disabled = readOnly || !hasValue(value)
        const ending = checked ? '--value' : ''
        return (
          <Row
            key={value ?? label}
            aria-checked={checked}
            disabled={disabled}
            isChosen={checked}
            isFirst={index === 0}
            isLast={index === options.length - 1}
            onPress={() => hasValue(value) && onPressOption(value)}
            role={rowRole}
            {...keys?.radio(index)}
            testID={`${rowTestID}--option${ending}`}
          >
            {rowRole === 'radio' ? (
              <RadioMark readOnly={disabled} selected={checked} />
            ) : (
              <CheckboxMark checked={checked} disabled={disabled} />
            )}
            <Body
              style={applyStyle(`flex-1 ml-3 text-base md:text-lg ${labelColor(checked, disabled)}`)}
              testID={`${rowTestID}--option-label${ending}`}
            >
              {label}
            </Body>
          </Row>
        )
      })}
    </Box>
  )
}
