import type { Clipboard } from './contract'

export * from './contract'

const write = (text: string) => navigator.clipboard.writeText(text)

export const clipboard: Clipboard = {
  write,
  /** Browsers make no difference. */
  writeSecret: write,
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
