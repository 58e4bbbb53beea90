import { type KeyboardEvent, useEffect, useRef } from 'react'

/** Takes the keyboard's focus into an open sheet, where Escape closes it, and back to where it was. */
export const useCloseRequests = (isOn: boolean, close: () => void) => {
  const sheet = useRef<HTMLElement>(null)

  useEffect(() => {
    const before = document.activeElement
    // An input of the sheet may have taken the focus already.
    if (!sheet.current?.contains(before)) sheet.current?.focus({ preventScroll: true })
    return () => {
      // Another sheet may have opened from this one and hold the focus now.
      if (before instanceof HTMLElement && document.activeElement === document.body)
        before.focus({ preventScroll: true })
    }
  }, [])

  const onKeyUp = (event: KeyboardEvent<HTMLElement>) => {
    // Keys also arrive from dialogs that were opened in the sheet, and go on to one that the sheet stands in.
    const isFromHere = event.target instanceof Node && event.currentTarget.contains(event.target)
    if (!isOn || event.key !== 'Escape' || !isFromHere) return
    event.stopPropagation()
    close()
  }
  return { ref: sheet, role: 'dialog', tabIndex: -1, onKeyUp }
}
