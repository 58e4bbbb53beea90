import assert from 'node:assert/strict'

import type { Locator, Page } from 'playwright-core'

import { field, section } from '../../site/data/formBuilder.ts'
import { eventually } from './eventually.ts'
import { journey } from './journey.ts'
import { signInAs } from './signInAs.ts'

const QUESTION = 'that somebody asks so exactly that it takes three lines on the screen of a narrow phone'

const sections = Array.from({ length: 30 }, (_, part) =>
  section(
    `Part ${part}`,
    {},
    Array.from({ length: 20 }, (__, index) => field('Paragraph Text', `Question ${part * 20 + index} ${QUESTION}`)),
  ),
)

/** The fields in sight, and how far down each stands. */
const fieldsInSight = (page: Page) =>
  page.evaluate(() => {
    const fields = [...document.querySelectorAll('[data-testid^="form.field."]')]
    const places = fields.map((each) => ({
      name: /\d+/.exec(each.textContent)?.[0],
      top: Math.round(each.getBoundingClientRect().top),
    }))
    return places.filter(({ top }) => top > 150 && top < innerHeight)
  })

/** A fling goes on after the finger has left. */
const stopScrolling = (list: Locator) =>
  list.evaluate(async (element) => {
    for (let place = NaN, frames = 0; frames < 10; frames++) {
      if (element.scrollTop !== place) frames = 0
      place = element.scrollTop
      await new Promise(requestAnimationFrame)
    }
  })

journey('a form of 600 questions stays where it was scrolled to, and keeps what was typed before', async (device) => {
  const { page, control } = device
  await control('form', { id: 101, sections })
  await signInAs(page, 'maya.thornton')
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await page.getByRole('button', { name: 'Daily Wellness' }).click()
  const first = page.getByTestId(/^form\.field\.Question 0/).getByRole('textbox')

  await first.fill('Typed before')

  const list = page.getByTestId('form-list-single')
  const fling = async (distance: number, times: number) => {
    for (let time = 0; time < times; time++) {
      await page.mouse.wheel(0, distance)
      await page.waitForTimeout(20)
    }
  }
  const jump = (distance: number) => list.evaluate((element, by) => element.scrollBy(0, by), distance)
  await page.mouse.move(200, 400)
  const moves = [
    () => jump(30_000),
    () => fling(1500, 10),
    () => fling(-1500, 12),
    () => jump(15_000),
    () => jump(-10_000),
  ]
  for (const move of moves) {
    await move()
    await stopScrolling(list)
    await eventually(async () => assert.ok((await fieldsInSight(page)).length > 2))
    const inSight = await fieldsInSight(page)
    // Those around them are still being drawn, and turn out higher than they were thought to be.
    await page.waitForTimeout(1500)
    assert.deepEqual(await fieldsInSight(page), inSight)
  }

  await list.evaluate((element) => element.scrollTo(0, 0))
  assert.equal(await first.inputValue(), 'Typed before')
})

journey('a link within the instructions goes to its part, in the same text or in another section', async (device) => {
  const { page, control } = device
  const [first, ...others] = sections
  assert.ok(first)
  const instructions =
    `<p><a href="#doses">Doses</a> and <a href="#sources">sources</a></p><p>${QUESTION.repeat(40)}</p>` +
    '<h3 id="doses">How much of it</h3>'
  const end = section('End', { instructions: '<p><a name="sources"></a>Where it was read</p>' }, [])
  await control('form', { id: 101, sections: [{ ...first, instructions }, ...others, end] })
  await signInAs(page, 'maya.thornton')
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await page.getByRole('button', { name: 'Daily Wellness' }).click()

  const leadsTo = async (link: string, part: string) => {
    await page.getByText(link, { exact: true }).click()
    await eventually(async () => {
      const { y = Infinity } = (await page.getByText(part, { exact: true }).boundingBox()) ?? {}
      assert.ok(y > 0 && y < 800, `${part} stands at ${y}`)
    })
  }
  await leadsTo('Doses', 'How much of it')
  await page.getByTestId('form-list-single').evaluate((element) => element.scrollTo(0, 0))
  await leadsTo('sources', 'Where it was read')
})
