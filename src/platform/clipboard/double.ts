/*
 * Keeps the clipboard in one variable, with secrets treated like other texts; each write fires the
 * change event, even when the text stays the same.
 */
import { createEvent } from '../event'

import type { Clipboard } from './contract'

export * from './contract'

const change = createEvent()

let content = ''

const write = async (text: string) => {
  content = text
  change.fire()
}

export const clipboard: Clipboard = {
  write,
  writeSecret: write,
  read: async () => content,
  hasText: async () => content !== '',
  onChange: change.subscribe,
}
