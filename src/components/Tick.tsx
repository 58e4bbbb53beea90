import type { ReactNode } from 'react'
import { View } from 'react-native'

import { styled, useTheme } from '@/theme'

import { CheckboxMark } from './CheckboxMark'
import type { ChoiceOption } from './ChoiceRows'
import { useInputNotes } from './InputNotes'
import { Label } from './texts'
import { Touchable } from './Touchable'

interface TickProps {
  /** The first is what an empty box stands for, the second what a ticked one does. */
  translatedOptions?: readonly ChoiceOption[] | undefined
  value: ChoiceOption['value']
  onChange: (value: string | number | null) => void
  readOnly?: boolean | undefined
  hasError?: boolean | undefined
  label?: string | undefined
  /** Stands under the label and can be pressed on its own. */
  children?: ReactNode
}

const Box = styled(View, 'rounded-md', { readOnly: 'px-3 bg-accent-900' })
const Row = styled(Touchable, 'flex-row items-center justify-between min-h-12')

/** A question that is answered by ticking it. */
export const Tick = ({
  translatedOptions,
  value,
  onChange,
  readOnly = false,
  hasError,
  label,
  children,
}: TickProps) => {
  const { applyStyle } = useTheme()
  const notes = useInputNotes('checkbox', label ? undefined : translatedOptions?.[1]?.label)
  const [unticked, ticked] = translatedOptions ?? []
  const tickedValue = ticked?.value ?? null
  // An empty field isn't ticked, even if it has no value to be ticked with.
  const isTicked = tickedValue !== null && value === tickedValue
  return (
    <Box readOnly={readOnly}>
      <Row
        {...notes}
        aria-checked={isTicked}
        disabled={readOnly}
        onPress={() => onChange(isTicked ? (unticked?.value ?? null) : tickedValue)}
        role="checkbox"
      >
        <Label style={applyStyle('flex-1 mr-3')}>{label}</Label>
        <CheckboxMark checked={isTicked} disabled={readOnly} hasError={hasError} testID="tick--checkbox" />
      </Row>
      {children}
    </Box>
  )
}
