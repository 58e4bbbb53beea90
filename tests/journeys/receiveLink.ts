import type { Page } from 'playwright-core'

const NORTHSIDE = 'https://demo.example.com/northside'

/** As if the person had tapped a link in an e-mail. */
export const receiveLink = (page: Page, link: string) =>
  page.evaluate((address) => {
    location.hash = `link=${encodeURIComponent(address)}`
  }, link)

export const formLink = (user: string, id: number) =>
  `kelvora://open?user=${user}&site=${NORTHSIDE}&module=form&id=${id}`

export const entryLink = (user: string, formId: number, id: number) =>
  `kelvora://open?user=${user}&site=${NORTHSIDE}&module=event&formId=${formId}&id=${id}`
