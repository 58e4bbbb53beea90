import { useLayoutEffect, useRef } from 'react'
import { Platform, type ViewInstance } from 'react-native'

/** The properties of a view that can be neither reached nor read while something else lies over it. */
export function useConcealed(isConcealed: boolean) {
  const view = useRef<ViewInstance>(null)
  useLayoutEffect(() => {
    // Hidden from screen readers alone, it could still be reached with the Tab key.
    const element: unknown = view.current
    if (Platform.OS === 'web' && element instanceof HTMLElement) element.inert = isConcealed
  }, [isConcealed])
  return { ref: view, 'aria-hidden': isConcealed }
}
