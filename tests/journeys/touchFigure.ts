import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

/** Touches a drawing of the body. `x` counts from its middle, to the viewer's right. */
export const touchFigure = async (page: Page, view: string, x: number, y: number, clickCount = 1) => {
  const figure = page.getByTestId(`body-diagram--${view}`)
  const box = await figure.boundingBox()
  assert.ok(box)
  await figure.click({ clickCount, position: { x: box.width / 2 + x, y } })
}
