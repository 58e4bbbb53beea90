import { Text, type TextProps } from 'react-native'

import { styled, useTheme } from '@/theme'

import { fittingLines } from '../fittingSize'
import { Icon, type IconName } from '../Icon'
import { useInputNotes } from '../InputNotes'
import { Touchable, type TouchableProps } from '../Touchable'

interface DropdownButtonProps extends Omit<TouchableProps, 'children'> {
  text?: string | undefined
  prefixIcon?: IconName | undefined
  /** Its list is open. */
  active?: boolean | undefined
  error?: boolean | undefined
  textActive?: boolean | undefined
  textDisabled?: boolean | undefined
}

export const DropdownContainer = styled(
  Touchable,
  'flex-row items-center m-[1px] min-h-[46px] px-3 py-2 rounded-md border border-grayscale-600 bg-grayscale-900',
  { active: 'border-grayscale-100', error: 'border-danger-300', disabled: 'border-grayscale-800' },
)

const ButtonText = styled(Text, 'flex-1 min-w-0 text-base md:text-lg leading-5 font-normal text-grayscale-400', {
  active: 'text-grayscale-100',
  disabled: 'text-grayscale-600',
  isLockedChoice: 'text-grayscale-300',
})

interface DropdownTextProps extends TextProps {
  /** There is a choice, or its list is open. */
  active?: boolean | undefined
  disabled?: boolean | undefined
}

/** One line, and more where the user wants large texts. A choice that can't be changed shows whole, and can be read: no list tells the rest of it. */
export const DropdownText = ({ active = false, disabled = false, ...text }: DropdownTextProps) => {
  const isLockedChoice = active && disabled
  return (
    <ButtonText
      active={active}
      disabled={disabled}
      isLockedChoice={isLockedChoice}
      numberOfLines={isLockedChoice ? undefined : fittingLines(1)}
      {...text}
    />
  )
}

/** Tells by more than the frame's colour that something is wrong. */
export const ErrorMark = () => {
  const { applyStyle, getColor, getSize } = useTheme()
  return (
    <Icon
      color={getColor('text-danger-500')}
      name="alert-circle-outline"
      size={getSize('text-xl')}
      style={applyStyle('ml-2')}
    />
  )
}

/** Shows the choice, and that a press offers others. */
export const DropdownButton = ({
  'aria-label': label,
  text,
  prefixIcon,
  active,
  error = false,
  textActive,
  textDisabled,
  ...touchable
}: DropdownButtonProps) => {
  const notes = useInputNotes('combobox', label)
  const { applyStyle, getColor, getSize } = useTheme()
  const size = getSize('text-xl')
  const color = getColor(touchable.disabled ? 'text-grayscale-600' : 'text-grayscale-400')
  return (
    <DropdownContainer active={active} aria-expanded={false} error={error} role="combobox" {...notes} {...touchable}>
      {prefixIcon && <Icon color={color} name={prefixIcon} size={size} style={applyStyle('mr-2')} />}
      <DropdownText active={textActive} disabled={textDisabled}>
        {text}
      </DropdownText>
      {error && <ErrorMark />}
      <Icon color={color} name="unfold-more-horizontal" size={size} style={applyStyle('ml-2')} />
    </DropdownContainer>
  )
}
