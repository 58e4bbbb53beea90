import { useRef } from 'react'
import type { TextInstance, ViewInstance } from 'react-native'

import { goOnIn } from './focus'

/**
 * For a list whose entries can be removed: the focus would be gone with them. `keepFocus` leads it to those that are left,
 * and without any to the whole input.
 */
export function useListFocus() {
  const whole = useRef<ViewInstance>(null)
  const list = useRef<ViewInstance>(null)
  const heading = useRef<TextInstance>(null)
  const keepFocus = (left: number) =>
    void setTimeout(() => goOnIn(left > 0 ? list.current : whole.current, heading.current))
  return { whole, list, heading, keepFocus }
}
