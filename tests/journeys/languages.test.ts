/*
 * Walks through the app in a narrow browser page and fails when `findCut` reports texts that are
 * cut off, or when something a person has to reach can't be brought into sight. The first walk is
 * registered once per catalogue and finds its way by the translated texts themselves, so it has to
 * switch the app's language before anything else. Two walks gather what they find in a local `cut`
 * list, marked with the screen's title, and assert on it at the end, so one failure lists the cut
 * texts of all the screens visited. The last one looks at sheets, where reaching the save button
 * by scrolling matters as much as whole words.
 */
import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { fr } from '../../src/i18n/catalogues/fr.ts'
import { nl } from '../../src/i18n/catalogues/nl.ts'
import { eventually } from './eventually.ts'
import { findCut } from './findCut.ts'
import { isInSight } from './isInSight.ts'
import { journey } from './journey.ts'
import { formLink, receiveLink } from './receiveLink.ts'
import { signInAs } from './signInAs.ts'
import { addSystemBars } from './systemBars.ts'

/**
 * Each entry is the middle part of a catalogue key: 'kiosk' becomes
 * `screens.settings.kiosk.title`, which names both the button to press and the heading to wait
 * for. `as const` keeps the literal types, so the composed keys are checked against the catalogue.
 */
const SETTINGS = [
  'security',
  'app-preferences',
  'offline-use',
  'bluetooth',
  'connected-apps',
  'kiosk',
  'privacy',
] as const

/**
 * Uses English labels, so it works only while the app is still in English. `name` is the label of
 * the radio button, and saving asks for the password again.
 */
const chooseLanguage = async (page: Page, name: string) => {
  await page.getByRole('tab').last().click()
  await page.getByRole('button', { name: 'Martin Osei' }).click()
  await page.getByRole('button', { name: 'Account Settings' }).click()
  await page.getByRole('combobox', { name: 'Language' }).click()
  await page.getByRole('radio', { name }).click()
  await page.getByTestId('save-button').click()
  await page.getByTestId('confirm-password-field').fill('Northside7')
  await page.getByTestId('confirm-password-button').click()
}

/** Those with the longest words. */
for (const [name, texts] of Object.entries({ Français: fr, Nederlands: nl })) {
  const textOf = (key: keyof typeof texts) => texts[key] ?? ''

  const walk = async ({ page }: { page: Page }) => {
    const cut: string[] = []
    // The heading has to be visible before `findCut` runs, or it would measure the screen that is
    // being left.
    const look = async (title: keyof typeof texts) => {
      await page
        .getByRole('heading', { name: textOf(title) })
        .filter({ visible: true })
        .first()
        .waitFor()
      cut.push(...(await findCut(page)).map((text) => `${textOf(title)}: ${text}`))
    }
    const press = (key: keyof typeof texts) =>
      page
        .getByRole('button', { name: textOf(key) })
        .last()
        .click()
    const goBack = () => press('screens.form.back-navigation')
    const openTab = (place: number) => page.getByRole('tab').nth(place).click()

    await signInAs(page, 'martin.osei')
    await chooseLanguage(page, name)
    // Looks for the back button by its translated label, so this click also waits until the new
    // language is in use.
    await goBack()
    await look('screens.settings.title')
    for (const screen of SETTINGS) {
      await press(`screens.settings.${screen}.title`)
      await look(`screens.settings.${screen}.title`)
      await goBack()
    }
    // Tabs are picked by their place, counted from 0, because their labels differ between
    // languages.
    await openTab(3)
    await look('screens.report-list.title')
    await openTab(2)
    await look('screens.dashboard-list.title')
    await openTab(1)
    await look('screens.athlete-selection.title')
    await openTab(0)
    await press('screens.home.customize-widget')
    await look('screens.edit-widgets.title')
    await press('screens.edit-widgets.edit')
    await look('screens.edit-favorite-events.title')
    assert.deepEqual(cut, [])
  }
  journey(`every text shows whole on a narrow phone in ${name}`, walk, { size: [360, 740] })
}

const walkLarge = async ({ page }: { page: Page }) => {
  const cut: string[] = []
  const look = async (title: string) => {
    await page.getByRole('heading', { name: title }).filter({ visible: true }).first().waitFor()
    cut.push(...(await findCut(page)).map((text) => `${title}: ${text}`))
  }
  await addSystemBars(page)
  await page.reload()
  await signInAs(page, 'martin.osei')
  await look('Current Group')
  // `entries()` counts from 0 and the first tab was looked at above, hence `place + 1`: 'Select an
  // athlete' is tab 1 and 'Settings' tab 4.
  for (const [place, title] of ['Select an athlete', 'Dashboards', 'Reports', 'Settings'].entries()) {
    await page
      .getByRole('tab')
      .nth(place + 1)
      .click()
    await look(title)
  }
  await page.getByRole('tab', { name: 'Add Data' }).click()
  const lastName = page.getByText('Hoffmann', { exact: true }).filter({ visible: true })
  const place = await lastName.boundingBox()
  // The box is null when the name isn't visible. Otherwise its right edge must lie within the 360
  // pixels of the window: x 250 with width 120 ends at 370 and fails.
  assert.ok(place && place.x + place.width <= 360, 'The last names are out of sight')
  // What stands above the people makes way.
  await page.mouse.move(180, 200)
  // The wheel turns whatever is under the mouse, so the pointer is moved first. It doesn't wait
  // for the scrolling to end, which is why the check is repeated.
  await page.mouse.wheel(0, 500)
  await eventually(async () => assert.ok(await isInSight(page.getByRole('checkbox').nth(3)), 'Nobody is in sight'))
  await page.getByRole('tab', { name: 'Reports' }).click()
  await page.getByRole('button', { name: 'New report' }).click()
  await page.getByRole('combobox', { name: 'Select people' }).click()
  const person = page.getByRole('checkbox', { name: 'Maya Thornton' })
  await person.scrollIntoViewIfNeeded()
  await eventually(async () => assert.ok(await isInSight(person), 'Nobody can be chosen for a report'))
  await page.getByRole('button', { name: /^Apply/ }).click()
  await page.getByRole('button', { name: 'Close' }).last().click()
  await page.getByRole('tab', { name: 'Settings' }).click()
  for (const title of ['Security', 'App Preferences', 'Offline Use', 'Privacy']) {
    await page.getByRole('button', { name: title }).click()
    await look(title)
    await page.getByRole('button', { name: 'Back' }).last().click()
  }
  await receiveLink(page, formLink('martin.osei', 104))
  await look('What happened')
  assert.deepEqual(cut, [])
}
journey('every text shows whole for people who need large ones', walkLarge, { size: [360, 640], textSize: 200 })

const walkSheets = async ({ page }: { page: Page }) => {
  await signInAs(page, 'maya.thornton')
  await page.getByRole('tab', { name: 'Activity' }).click()
  await page.getByText('Search', { exact: true }).click()
  const save = page.getByRole('button', { name: 'Save filters' })
  await page.mouse.move(160, 300)
  // The wheel is turned inside the repeated function, so each try scrolls 100 pixels further
  // before it looks for the button.
  await eventually(async () => {
    await page.mouse.wheel(0, 100)
    assert.ok(await isInSight(save), 'The filters can never be saved')
  })
  await save.click()
  await receiveLink(page, formLink('maya.thornton', 101))
  await page.getByTestId('entry-date-time').click()
  await page.getByRole('combobox', { name: 'Finish' }).waitFor()
  assert.deepEqual(await findCut(page), [])
}
journey('large texts leave all of a sheet within reach on the smallest phone', walkSheets, {
  size: [320, 568],
  textSize: 200,
})
