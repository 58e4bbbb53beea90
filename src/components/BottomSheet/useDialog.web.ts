import { type KeyboardEvent, useEffect } from 'react'

import type { DialogOptions } from './useDialog'

/** Takes the keyboard's focus into a sheet that opens, where Escape closes it. */
export function useDialog({ view, label, takesOver, isClosable, close }: DialogOptions) {
  const hasContent = Boolean(label)
  useEffect(() => {
    if (!hasContent) return
    const element: unknown = view.current
    // An input of the sheet may have taken the focus already.
    if (element instanceof HTMLElement && !element.contains(document.activeElement)) {
      element.focus({ preventScroll: true })
    }
  }, [hasContent, view])

  const onKeyUp = (event: KeyboardEvent<HTMLElement>) => {
    // Keys also arrive from dialogs that were opened in the sheet, and go on to one that the sheet stands in.
    const isFromHere = event.target instanceof Node && event.currentTarget.contains(event.target)
    if (!isClosable || event.key !== 'Escape' || !isFromHere) return
    event.stopPropagation()
    close()
  }
  return { name: undefined, dialog: { role: 'dialog', 'aria-modal': takesOver, tabIndex: -1, onKeyUp } }
}
