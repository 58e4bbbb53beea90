import type { Page } from 'playwright-core'

/** A screen that lies behind another one has a notice of its own. */
const notice = (page: Page, text: string | RegExp) =>
  page.getByText(text, { exact: true }).filter({ visible: true }).first()

/** A phone has the icons, and a browser that has just loaded the app still fetches them. */
const whenIconsAreThere = (page: Page) =>
  page.waitForFunction(() => Array.from(document.fonts).some(({ status }) => status === 'loaded'))

export const loseConnection = async (page: Page) => {
  await whenIconsAreThere(page)
  await page.context().setOffline(true)
  await notice(page, 'Offline').waitFor()
}

export const regainConnection = async (page: Page) => {
  await page.context().setOffline(false)
  await notice(page, /^(Offline|Connecting)$/).waitFor({ state: 'detached' })
}
