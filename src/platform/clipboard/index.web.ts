import type { Clipboard } from './contract'

export * from './contract'

export const clipboard: Clipboard = {
  write: (text) => navigator.clipboard.writeText(text),
  read: () => navigator.clipboard.readText(),
  async hasText() {
    try {
      return (await navigator.clipboard.readText()) !== ''
    } catch {
      // The user, or the browser, does not let this page look.
      return false
    }
  },
  /** Browsers tell of no change, but nothing can change unseen while this page has the focus. */
  onChange(listener) {
    window.addEventListener('focus', listener)
    return () => window.removeEventListener('focus', listener)
  },
}
