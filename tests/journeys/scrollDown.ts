import type { Locator } from 'playwright-core'

/** What is far below in a form exists only once the form has been scrolled there. Begins at a field that is in sight. */
export const scrollDown = async (from: Locator, to: Locator) => {
  await from.hover()
  while (!(await to.isVisible())) await to.page().mouse.wheel(0, 400)
  await to.scrollIntoViewIfNeeded()
}
