/*
 * Measures on a wide screen whether controls that stand below one another line up. Each pair is
 * reduced to its horizontal middle and width, and these are compared within small tolerances, once
 * on a settings page and once in a form opened by link.
 */
import assert from 'node:assert/strict'

import type { Locator } from 'playwright-core'

import { inFront } from './inFront.ts'
import { journey } from './journey.ts'
import { formLink, receiveLink } from './receiveLink.ts'
import { signInAs } from './signInAs.ts'

/**
 * The middle is the left edge plus half the width: x 290 and width 600 give 590. An element
 * without a box fails here with a message of its own.
 */
const spanOf = async (part: Locator) => {
  await part.waitFor()
  const { x, width } = (await part.boundingBox()) ?? assert.fail('It is not on the screen')
  return { middle: x + width / 2, width }
}

/** Of a card, and of what stands beside a text. */
const EDGES = 50
const READABLE = 700

const compare = async (part: Locator, below: Locator) => {
  const [one, other] = [await spanOf(part), await spanOf(below)]
  // Middles may differ by less than 2 and widths by less than 50, so 600 beside 640 passes and 600
  // beside 650 does not.
  const isAligned = Math.abs(one.middle - other.middle) < 2 && Math.abs(one.width - other.width) < EDGES
  assert.ok(isAligned && other.width < READABLE, JSON.stringify([one, other]))
}

journey(
  'on a tablet, fields, lists and buttons share one width in the middle',
  async ({ page }) => {
    const button = (name: string) => page.getByRole('button', { exact: true, name }).last()
    await signInAs(page, 'martin.osei')
    await button('Customize homepage').click()
    await page.getByTestId('inactive-widget--favoriteEvents').getByText('Edit', { exact: true }).click()
    await compare(button('Attendance'), button('Save'))

    await receiveLink(page, formLink('martin.osei', 105))
    await compare(page.getByRole('combobox', { name: 'Method' }), inFront(page, 'submit-button'))
  },
  { size: [1180, 820] },
)
