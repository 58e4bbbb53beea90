import type { Ref } from 'react'
import {
  type AccessibilityRole,
  type HostInstance,
  Platform,
  TouchableOpacity,
  type TouchableOpacityProps,
} from 'react-native'

import { noteTimeOfPress } from './firstPress'
import { notePress } from './focus'
import { pressKeys } from './pressKeys'

export interface TouchableProps extends Omit<TouchableOpacityProps, 'role'> {
  role?: AccessibilityRole | undefined
  ref?: Ref<HostInstance> | undefined
}

/** Phones call a button selected, browsers call it pressed. */
const selected = (role: AccessibilityRole, isSelected: boolean | undefined): object =>
  Platform.OS === 'web' && role === 'button' ? { 'aria-pressed': isSelected } : { 'aria-selected': isSelected }

/**
 * What everything that can be pressed is made of: a button, unless it has another role. The toolkit's own touchable
 * keeps its `role` from the phones' screen readers.
 */
export const Touchable = ({ role = 'button', onPress, 'aria-selected': isSelected, ...touchable }: TouchableProps) => (
  <TouchableOpacity
    accessibilityRole={role}
    {...selected(role, isSelected)}
    {...pressKeys(role)}
    {...touchable}
    onPress={
      onPress &&
      ((event) => {
        notePress(event)
        noteTimeOfPress()
        onPress(event)
      })
    }
  />
)
