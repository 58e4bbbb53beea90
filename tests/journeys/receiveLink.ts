import type { Page } from 'playwright-core'

const NORTHSIDE = 'https://demo.example.com/northside'

/** As if the person had tapped a link in an e-mail. */
export const receiveLink = (page: Page, link: string) =>
  page.evaluate((address) => {
    const hash = `#link=${encodeURIComponent(address)}`
    // The same link can come again.
    location.hash = location.hash === hash ? `${hash}&again` : hash
  }, link)

export const formLink = (user: string, id: number) =>
  `kelvora://open?user=${user}&site=${NORTHSIDE}&module=form&id=${id}`

export const entryLink = (user: string, formId: number, id: number) =>
  `kelvora://open?user=${user}&site=${NORTHSIDE}&module=event&formId=${formId}&id=${id}`

export const reportLink = (user: string, id: number) =>
  `kelvora://open?user=${user}&site=${NORTHSIDE}&module=report&id=${id}`
