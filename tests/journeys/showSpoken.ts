import type { Page } from 'playwright-core'

/** What the app says to screen readers stands in a closed part of the page. Here it counts as one of the page's texts. */
export const showSpoken = async (page: Page) => {
  await page.addInitScript(() => {
    const attach: typeof Element.prototype.attachShadow = Reflect.get(Element.prototype, 'attachShadow')
    Element.prototype.attachShadow = function attachOpen() {
      return attach.call(this, { mode: 'open' })
    }
  })
  await page.reload()
}
