import type { Page } from 'playwright-core'

/** Texts that don't show whole or stick out of their button, and inputs whose placeholder doesn't fit. */
export const findCut = (page: Page): Promise<string[]> =>
  page.evaluate(() => {
    const shown = [...document.querySelectorAll<HTMLElement>('body *')].filter(
      (element) =>
        !element.closest('[inert], [aria-hidden=true]') && element.checkVisibility({ visibilityProperty: true }),
    )
    const pen = document.createElement('canvas').getContext('2d')
    return shown.flatMap((element) => {
      const { font, fontSize, overflowX, paddingLeft, paddingRight, webkitLineClamp } = getComputedStyle(element)
      if (element instanceof HTMLInputElement) {
        if (!pen || element.value) return []
        pen.font = font
        const room = element.clientWidth - Number.parseFloat(paddingLeft) - Number.parseFloat(paddingRight)
        return pen.measureText(element.placeholder).width > room + 1 ? element.placeholder : []
      }
      const hasText = [...element.childNodes].some((node) => node instanceof Text && node.data.trim())
      // The names of people in tables may be longer than any column.
      if (!hasText || element.closest('[role=gridcell]')) return []
      const range = document.createRange()
      range.selectNodeContents(element)
      const { left, right } = range.getBoundingClientRect()
      // Where a line ends, its last space may stand outside.
      const space = 0.6 * Number.parseFloat(fontSize)
      const button = element.closest('a, button, [role=tab]')?.getBoundingClientRect()
      const isTooWide = overflowX !== 'visible' && element.scrollWidth > element.clientWidth + 1
      const isTooLong = webkitLineClamp !== 'none' && element.scrollHeight > element.clientHeight + 3
      const sticksOut = button && (left < button.left - 1 || right > button.right + space)
      return isTooWide || isTooLong || sticksOut ? element.innerText : []
    })
  })
