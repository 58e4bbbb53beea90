/*
 * Uses the app with Japanese words and a Japanese keyboard. Numbers are composed step by step in
 * full-width characters, and the fields have to turn them into plain ones while the composition is
 * still going on. One journey follows them through a form into the saved request, where choices
 * stand in the form's own language; the other stops at the value of a report filter.
 */
import assert from 'node:assert/strict'

import type { Locator } from 'playwright-core'

import { journey } from './journey.ts'
import { fillSignIn, signInAs } from './signInAs.ts'

/** Each step takes the place of the one before, until the keyboard has the whole word. */
const typeJapanese = async (input: Locator, steps: readonly string[]) => {
  const page = input.page()
  // Playwright's own keyboard can't leave a text half composed, so the steps go through Chromium's
  // debugging protocol. This ties the helper to Chromium browsers.
  const keyboard = await page.context().newCDPSession(page)
  await input.focus()
  for (const text of steps) {
    // Both ends of the selection are the length of the text, which puts the caret behind it: at 3
    // for "６１。".
    await keyboard.send('Input.imeSetComposition', { selectionEnd: text.length, selectionStart: text.length, text })
    // The app draws what it makes of it.
    await page.waitForTimeout(50)
  }
  // Inserting the last step ends the composition and makes the text final.
  await page.keyboard.insertText(steps.at(-1) ?? '')
}

journey(
  'an athlete signs in and saves a form in Japanese',
  async ({ page, requests }) => {
    await page.getByRole('button', { name: 'サインイン' }).waitFor()
    await fillSignIn(page, { username: 'kai.tanaka' })
    await page.getByRole('tab', { name: 'データを追加' }).click()
    // Or a screen reader would read Japanese with an English voice.
    assert.equal(await page.locator('html').getAttribute('lang'), 'ja')
    await page.getByRole('button', { name: '毎日のコンディション' }).click()

    const fieldOf = (name: string) => page.getByTestId(`form.field.${name}`)
    await fieldOf('Fatigue').getByText('疲れている').click()
    await fieldOf('Muscle Soreness').getByText('少し').click()
    await fieldOf('Comments').getByRole('textbox').fill('よく眠れました。')
    // The Japanese full stop serves as the decimal point here, and the comma does below. "６１。５"
    // has to arrive as 61.5.
    await typeJapanese(fieldOf('Body Weight (kg)').getByRole('textbox'), ['６', '６１', '６１。', '６１。５'])
    const save = page.getByRole('button', { name: '保存' })
    // This first attempt is meant to fail, as the sleep duration is still empty. What was filled
    // in before has to survive the refusal, since it is checked in the request.
    await save.click()
    await fieldOf('Sleep Duration').getByText('睡眠時間は必須です').waitFor()
    await typeJapanese(fieldOf('Sleep Duration').getByRole('textbox').first(), ['７', '７、', '７、５'])
    await save.click()
    await page.getByText('保存しました！').waitFor()

    // The server reads the form's own words, and the athlete's as they were written.
    const log = await requests()
    const { event } = Object(log.findLast(({ path }) => path.endsWith('/event/saveIEvent'))?.body)
    const { rows } = event.value
    // The athlete pressed the Japanese word for tired, yet the English option is stored.
    assert.equal(rows[0]['Fatigue'], 'Tired')
    assert.equal(rows[0]['Comments'], 'よく眠れました。')
    assert.equal(rows[0]['Body Weight (kg)'], '61.5')
    // The duration is sent in milliseconds: 7.5 typed into the first of its fields is 27,000,000.
    assert.equal(Number(rows[0]['Sleep Duration']), 7.5 * 3_600_000)
  },
  { language: 'ja-JP' },
)

journey('a report is filtered by a number that a Japanese keyboard has typed', async ({ page }) => {
  await signInAs(page, 'martin.osei')
  await page.getByRole('tab', { name: 'Reports' }).click()
  await page.getByRole('button', { name: 'Who is sore this week?' }).click()
  await page.getByRole('button', { name: 'Filters' }).click()
  await page.getByRole('button', { name: 'Add filter' }).click()
  await page.getByRole('combobox', { name: 'Select field' }).click()
  await page.getByText('Body Weight (kg)').click()
  const value = page.getByPlaceholder('Enter value')
  await typeJapanese(value, ['７', '７０', '７０。', '７０。５'])
  // The value is read once the field has lost the focus, and by then has to be in plain digits.
  await value.blur()
  assert.equal(await value.inputValue(), '70.5')
})
