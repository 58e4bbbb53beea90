import type { Ref } from 'react'
import {
  type AccessibilityRole,
  type HostInstance,
  type KeyDownEvent,
  Platform,
  TouchableOpacity,
  type TouchableOpacityProps,
} from 'react-native'

import { noteTimeOfPress } from './firstPress'
import { notePress } from './focus'

export interface TouchableProps extends Omit<TouchableOpacityProps, 'role'> {
  role?: AccessibilityRole | undefined
  ref?: Ref<HostInstance> | undefined
}

const SPACE_ROLES = new Set<AccessibilityRole>(['checkbox', 'combobox', 'radio', 'switch'])

const pressWithSpace = (event: KeyDownEvent) => {
  const element: unknown = event.currentTarget
  if (event.nativeEvent.key !== ' ' || !(element instanceof HTMLElement)) return
  event.preventDefault()
  element.click()
}

/** Phones call a button selected, browsers call it pressed. */
const selected = (role: AccessibilityRole, isSelected: boolean | undefined): object =>
  Platform.OS === 'web' && role === 'button' ? { 'aria-pressed': isSelected } : { 'aria-selected': isSelected }

/**
 * What everything that can be pressed is made of: a button, unless it has another role. The toolkit's own touchable
 * keeps its `role` from the phones' screen readers, and in a browser hears the Space key only as a button.
 */
export const Touchable = ({ role = 'button', onPress, 'aria-selected': isSelected, ...touchable }: TouchableProps) => (
  <TouchableOpacity
    accessibilityRole={role}
    {...selected(role, isSelected)}
    {...(Platform.OS === 'web' && SPACE_ROLES.has(role) && { onKeyDownCapture: pressWithSpace })}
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
