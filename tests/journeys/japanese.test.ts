import assert from 'node:assert/strict'

import { journey } from './journey.ts'
import { fillSignIn } from './signInAs.ts'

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
    const save = page.getByRole('button', { name: '保存' })
    await save.click()
    await fieldOf('Sleep Duration').getByText('睡眠時間は必須です').waitFor()
    await fieldOf('Sleep Duration').getByRole('textbox').first().fill('8')
    await save.click()
    await page.getByText('保存しました！').waitFor()

    // The server reads the form's own words, and the athlete's as they were written.
    const log = await requests()
    const { event } = Object(log.findLast(({ path }) => path.endsWith('/event/saveIEvent'))?.body)
    const { rows } = event.value
    assert.equal(rows[0]['Fatigue'], 'Tired')
    assert.equal(rows[0]['Comments'], 'よく眠れました。')
  },
  { language: 'ja-JP' },
)
