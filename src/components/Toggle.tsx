/*
 * Draws a title and a switch as one row that is pressed as a whole. It holds no state: a press
 * only calls `onPress`, and the mark follows `enabled`.
 */
import { useTheme } from '@/theme'

import { SwitchMark } from './SwitchMark'
import { H4 } from './texts'
import { Touchable } from './Touchable'

interface ToggleProps {
  title: string
  enabled: boolean | null | undefined
  onPress: () => void
}

/** A switch with its title. It moves when its caller changes `enabled`. */
export const Toggle = ({ title, enabled, onPress }: ToggleProps) => {
  const { applyStyle } = useTheme()
  // Null and undefined count as off, so `aria-checked` is either true or false.
  const isOn = Boolean(enabled)
  return (
    <Touchable
      aria-checked={isOn}
      hitSlop={applyStyle('inset-3')}
      role="switch"
      style={applyStyle('flex-row items-center justify-between rounded-md px-4 py-3 bg-accent-700')}
      onPress={onPress}
    >
      <H4 style={applyStyle('flex-1 mr-3')}>{title}</H4>
      <SwitchMark isOn={isOn} />
    </Touchable>
  )
}
