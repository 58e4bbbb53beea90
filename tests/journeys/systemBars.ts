import type { Page } from 'playwright-core'

/** In points, as high as on phones with three buttons at the lower edge. */
const BARS = { bottom: 48, top: 40 }

/** Has the app keep clear of the system's own bars, which no browser has. It begins with the next load of the page. */
export const addSystemBars = async (page: Page) => {
  const browser = await page.context().newCDPSession(page)
  await browser.send('Emulation.setSafeAreaInsetsOverride', { insets: BARS })
}

/** Texts and controls that stay under one of the bars, also when everything is scrolled to its end. */
export const findUnderBars = (page: Page): Promise<string[]> =>
  page.evaluate(async ({ bottom, top }) => {
    // A window that has slid in was measured on its way.
    dispatchEvent(new Event('resize'))
    const scrolling = [...document.querySelectorAll('*')]
      .filter((element) => element.scrollHeight > element.clientHeight && element.checkVisibility())
      .map((element) => ({ element, before: element.scrollTop }))
    // What is drawn only then makes it longer, and a long form is drawn in pieces.
    for (let [height, steady, count] = [0, 0, 0]; steady < 4 && count < 50; count++) {
      for (const { element } of scrolling) element.scrollTop = element.scrollHeight
      await new Promise((resolve) => setTimeout(resolve, 100))
      const now = scrolling.reduce((sum, { element }) => sum + element.scrollHeight, 0)
      steady = now === height ? steady + 1 : 0
      height = now
    }
    const covered = [...document.querySelectorAll<HTMLElement>('body *')].filter((element) => {
      const hasText = [...element.childNodes].some((node) => node instanceof Text && node.data.trim())
      if (!hasText && !element.matches('input, textarea, iframe')) return false
      const box = element.getBoundingClientRect()
      const isUnderTop = box.top < top - 2 && box.bottom > 0
      const isUnderBottom = box.bottom > innerHeight - bottom + 2 && box.top < innerHeight
      if (!isUnderTop && !isUnderBottom) return false
      const inFront = document.elementFromPoint(
        box.left + box.width / 2,
        isUnderTop ? top / 2 : innerHeight - bottom / 2,
      )
      return inFront !== null && element.contains(inFront)
    })
    for (const { before, element } of scrolling) element.scrollTop = before
    return covered.map((element) => element.innerText || element.tagName)
  }, BARS)
