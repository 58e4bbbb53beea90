import type { FocusEvent, TextInputProps } from 'react-native'

import { device } from '@/platform/device'

import { selectText } from './focus'
import { isForNumbers } from './plainDigits'

/**
 * Whoever enters a number is correcting one, more often than not, and looks at the athlete, not at the screen. So a number
 * is selected when its input gets the focus, and what is typed takes its place. A text keeps its cursor, unless its input
 * asks for `selectTextOnFocus`.
 */
export function selectOnFocus(
  { autoFocus, keyboardType, selectTextOnFocus = isForNumbers(keyboardType), value = '' }: TextInputProps,
  isFocused: boolean,
) {
  if (!selectTextOnFocus) return undefined
  const isFirst = device.platform === 'ios' && autoFocus && !isFocused
  return {
    props: {
      // Browsers select a moment later, and Android again when it next places an input that has the focus. By then it
      // could be what was typed since.
      selectTextOnFocus: device.platform !== 'web' && !isFocused,
      // An iPhone selects by itself only what `focus()` leads to. After "next", the first key can come before `select`.
      ...(isFirst && { selection: { start: 0, end: value.length } }),
    },
    select: (event: FocusEvent) => selectText(event, value.length),
  }
}
