import { createEvent } from '../doubleEvent'

import type { Clipboard } from './contract'

export * from './contract'

const change = createEvent()

let content = ''

export const clipboard: Clipboard = {
  async write(text) {
    content = text
    change.fire()
  },
  read: async () => content,
  hasText: async () => content !== '',
  onChange: change.subscribe,
}
