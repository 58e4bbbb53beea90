import type { Locator } from 'playwright-core'

/** Nothing lies over a cell's middle: neither the table's head, nor the column that stays, nor what edits the cells. */
export const isInSight = (cell: Locator) =>
  cell.evaluate((element) => {
    const { x, y, width, height } = element.getBoundingClientRect()
    return element.contains(document.elementFromPoint(x + width / 2, y + height / 2))
  })
