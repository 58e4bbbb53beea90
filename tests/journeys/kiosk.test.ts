/*
 * Tries out a shared device that a coach has turned into a kiosk: athletes fill in forms there,
 * and a PIN stands before what belongs to the coach. The journeys mostly begin with a kiosk taken
 * over from a former app, then cut the connection, end the session or enter wrong secrets, and
 * look at which screen follows. Stored settings are changed in the browser while nobody is signed
 * in. Several journeys also read the request log, to see what reached the site and for whom.
 */
import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { loseConnection, regainConnection } from './connection.ts'
import { beginHandover, comeFromFormerKiosk, enterPin } from './enterKiosk.ts'
import { eventually } from './eventually.ts'
import { explore } from './explore.ts'
import { journey } from './journey.ts'
import { receiveLink } from './receiveLink.ts'
import { scrollDown } from './scrollDown.ts'
import { signInAs } from './signInAs.ts'

/** As the coach's settings do it. Whoever is signed in would write over it. */
const changeSettings = (page: Page, changes: object) =>
  page.evaluate((changed) => {
    // The number within the key differs from account to account, so the key is found by its
    // pattern. The first match is taken, which suits a device with a single account.
    const key = Object.keys(localStorage).find((name) => /^kelvora\d+\/settings$/.test(name)) ?? ''
    // The changes are spread last and win over stored values of the same name. The other settings
    // stay as they were.
    localStorage.setItem(key, JSON.stringify({ ...JSON.parse(localStorage.getItem(key) ?? ''), ...changed }))
  }, changes)

journey('athletes fill in their forms at a kiosk, and only the coach gets out', async ({ page }) => {
  await comeFromFormerKiosk(page)
  // The reload leads back to the sign-in screen. The rule can be written there without being
  // overwritten, and is read when the coach continues.
  await page.reload()
  await page.getByRole('button', { name: 'Continue as martin.osei' }).waitFor()
  await changeSettings(page, { kioskExpectedEntryRules: [{ formId: 108, frequency: 'day', quantity: 1 }] })
  await page.getByRole('button', { name: 'Continue as martin.osei' }).click()
  await enterPin(page, '1111')
  await page.getByTestId('field-error').getByText('Incorrect pin').waitFor()
  await enterPin(page)

  await page.getByRole('tab', { name: 'Add Data' }).click()
  // Read without waiting, which works because the tab beside it has just been pressed: the tabs
  // are there.
  assert.equal(await page.getByRole('tab', { name: 'Reports' }).count(), 0)
  // Home shows the same behind this tab.
  await page.getByText('0/14 Completed').last().waitFor()
  await page.getByRole('button', { name: 'Body Measurements' }).click()
  await page.getByText('Maya', { exact: true }).click()
  await page.getByTestId('form.field.Weight (kg)').getByRole('textbox').fill('70')
  await page.getByTestId('submit-button').click()
  await page.getByText('Saved!').waitFor()
  // The rule asks for one entry of this form a day. One saved entry is therefore all that this
  // athlete owes.
  await page.getByRole('img', { name: 'All Completed' }).waitFor()

  // A link from outside must not get around the PIN either. It stops at the same screen as the
  // button for switching.
  await receiveLink(page, 'https://login.example.com/settings')
  await enterPin(page, '1111')
  await page.getByTestId('field-error').getByText('Incorrect pin').waitFor()
  await page.getByRole('button', { name: 'Back' }).click()
  await page.getByRole('button', { name: 'Switch', exact: true }).click()
  await enterPin(page)
  // The squad's button shows that the right PIN has led out of the forms and to the coach's choice
  // of groups.
  await page.getByRole('button', { name: 'Sprint Squad' }).waitFor()
})

journey(
  'a coach who gives up what a former kiosk hands over has none, also when the server answers at last',
  async (there) => {
    const { control, page, requests } = there
    // The answer is held back for 25 seconds, which leaves time to go back while the handover is
    // still waiting for it.
    await control('fault', { operation: 'api/v3/forms/summaries/EVENT*', delay: 25_000 })
    await beginHandover(page)
    await page.getByRole('button', { name: 'Go back' }).click()
    // The journey goes on only when the log holds an answered request. Checked earlier, the
    // absence of a kiosk would prove nothing, as the late answer might still bring one.
    await eventually(async () => {
      const answered = (await requests()).filter(
        ({ path, status }) => path.includes('summaries/EVENT') && status === 200,
      )
      assert.ok(answered.length > 0)
    })
    // A kiosk has no such tab.
    await page.getByRole('tab', { name: 'Reports' }).click()
    await page.getByRole('tab', { name: 'Home' }).click()
    // Either text would mean that the late answer had gone on with the handover that was given up.
    assert.equal(await page.getByText(/^(Kiosk mode active|Migration complete)$/).count(), 0)
  },
)

const closeWelcome = (page: Page) =>
  page.getByRole('dialog', { name: 'Migration complete' }).getByRole('button', { name: 'Close' }).last().click()

/**
 * Waits for the PIN screen without entering anything, for the places where an athlete would have
 * to turn back.
 */
const askedForPin = (page: Page) => page.getByText('Enter your PIN').waitFor()

journey(
  'a form at a kiosk leads nobody but the coach to a dashboard, or to what others have written',
  async (there) => {
    const { page } = there
    const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click()
    /** A table that slides away still covers the screen, and keeps the focus. */
    const whenAlone = () => page.getByRole('dialog').first().waitFor({ state: 'detached' })
    // From here to the way back into the form, the journey tries three doors without the PIN.
    // Choosing and editing records ask for it, while adding a new one doesn't.
    await comeFromFormerKiosk(page)
    await closeWelcome(page)
    await page.getByRole('tab', { name: 'Add Data' }).click()
    await page.getByRole('button', { name: 'Injury Report' }).click()
    await page.getByText('Maya', { exact: true }).click()
    const way = page.getByRole('button', { name: 'View dashboard' })
    await scrollDown(page.getByTestId('form.field.Injury'), way)

    await press('Select')
    await askedForPin(page)
    await press('Back')
    // The grid shows entries that already exist. Opening one is allowed, and the PIN comes when it
    // is to be edited.
    await page.getByTestId('form.field.Recent Wellness').getByRole('gridcell').first().click()
    await press('Edit record')
    await askedForPin(page)
    await whenAlone()
    await press('Back')
    // An athlete may write something new without the PIN: the field of the linked form appears at
    // once.
    await press('Add new')
    await page.getByTestId('form.field.Method').waitFor()
    await press('Back')

    // The same button as at the start, now with the right PIN, leads to the records it had kept
    // back.
    await press('Select')
    await enterPin(page)
    await page.getByText('Link/Unlink records').waitFor()
    await press('Close')
    await whenAlone()
    // The PIN is asked for again, although it was entered a moment ago for the records. One entry
    // doesn't open the other ways.
    await way.click()
    await enterPin(page)
    await page.getByRole('heading', { name: 'Squad Readiness' }).waitFor()
    await page.getByRole('button', { name: 'Back' }).last().click()
    // Back from the dashboard, the form has to be there still, with its button.
    await way.waitFor()
  },
)

journey('a kiosk without its session or its PIN leads nobody out, and stays one', async ({ control, page }) => {
  await comeFromFormerKiosk(page)
  await closeWelcome(page)
  // The browser itself is cut off here, so requests of the page fail. The control calls come from
  // the test and still reach the sites.
  await page.context().setOffline(true)
  await page.getByText('Offline', { exact: true }).first().waitFor()
  const press = (name: string | RegExp) => page.getByRole('button', { name }).first().click()
  // Nothing has been downloaded.
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await press('Offline Use')
  await askedForPin(page)
  await press('Back')

  // The fault is set before the connection returns, so the app's first question about its session
  // already meets it.
  await control('fault', { operation: 'user/isLoggedIn', status: 503 })
  await page.context().setOffline(false)
  await press(/^Not signed in/)
  // Signing in again begins with the PIN too. An athlete who presses the notice gets no further
  // than that.
  await askedForPin(page)
  await enterPin(page)
  await press('Continue as martin.osei')
  // Five wrong PINs use up the attempts. From then on the password is the way that is left.
  for (let tries = 0; tries < 5; tries++) await enterPin(page, '1111')
  await page.getByText(/^Too many/).waitFor()
  await control('fault', { operation: 'user/isLoggedIn', times: 0 })
  await page.getByText('Sign in with password').click()
  await page.getByTestId('password-field').fill('Northside7')
  // Somebody else may have prepared the form.
  await page.getByRole('checkbox', { name: 'Remember me' }).click()
  await page.getByTestId('submit-button').click()
  // The password replaces the PIN, so a new one is set and typed a second time. The device then
  // has to be a kiosk again, not an ordinary one.
  await enterPin(page, '1234')
  await page.getByText('Confirm your PIN').waitFor()
  await enterPin(page, '1234')
  await page.getByText('Kiosk mode active').waitFor()
})

/** With a PIN, and a kiosk from the next start on. */
const makeKioskBySingleSignOn = async (page: Page) => {
  await page.getByTestId('url-field').fill('demo.example.com/northside')
  await page.getByTestId('username-field').fill('martin.osei')
  await page.getByRole('checkbox', { name: 'Remember me' }).click()
  // Picked by its position, as the last checkbox on the screen. A checkbox added beneath it would
  // be pressed in its place.
  await page.getByRole('checkbox').last().click()
  await page.getByRole('button', { name: 'Login with Northside Staff Login' }).click()
  await signInAtProvider(page, 'martin.osei')
  await page.getByRole('button', { name: 'PIN' }).click()
  await enterPin(page)
  await page.getByText('Confirm your PIN').waitFor()
  await enterPin(page)
  await page.getByRole('tab', { name: 'Add Data' }).waitFor()
  // Two reloads are needed. The first brings up the sign-in screen, where the settings can be
  // changed without being written over; the second lets the app start with the changed ones.
  await page.reload()
  await page.getByRole('button', { name: 'Continue as martin.osei' }).waitFor()
  await changeSettings(page, { kioskMode: true })
  await page.reload()
}

journey(
  'the kiosk of a coach with single sign-on who was not to be remembered opens without a connection',
  async (there) => {
    const { page } = there
    const press = (name: string | RegExp) => page.getByRole('button', { name }).last().click()
    await page.getByTestId('url-field').fill('demo.example.com/northside')
    await page.getByTestId('username-field').fill('martin.osei')
    await page.getByRole('checkbox').last().click()
    await press('Login with Northside Staff Login')
    await signInAtProvider(page, 'martin.osei')
    await page.getByRole('tab', { name: 'Settings' }).click()
    await press(/^Security/)
    // The PIN has to exist before the kiosk is switched on, as it is what opens the device below
    // when the provider can't be reached.
    await page.getByRole('switch', { name: 'Enable PIN Login' }).click()
    await enterPin(page)
    await page.getByText('Confirm your PIN').waitFor()
    await enterPin(page)
    await page.getByRole('switch', { name: 'Enable PIN Login', checked: true }).waitFor()
    await press('Back')
    await press(/^Kiosk/)
    await page.getByRole('switch', { name: 'Enable kiosk mode' }).click()

    await page.reload()
    // The connection is cut after the reload, so the page itself still loads. Continuing and the
    // PIN then have to do without the provider.
    await loseConnection(page)
    await press('Continue as martin.osei')
    await enterPin(page)
    await page.getByText('Kiosk mode active').waitFor()
  },
)

/**
 * Declared below the helper that calls it, which works because that helper runs only within a
 * journey, when the whole module has been read. The fields lie in a frame of the provider's own
 * page, so they are sought there and not in the app.
 */
const signInAtProvider = async (page: Page, username: string) => {
  const provider = page.frameLocator('iframe[title=Page]')
  await provider.getByLabel('User name').fill(username)
  await provider.getByLabel('Password').fill('Northside7')
  await provider.getByRole('button', { name: 'Sign in' }).click()
}

// The same attempts run twice, once for each way of signing in. The branches on hasPassword hold
// what differs: how a reset begins, how it is refused and how it succeeds.
for (const provider of ['a password', 'single sign-on']) {
  const hasPassword = provider === 'a password'
  journey(
    `what athletes try at the kiosk of a coach with ${provider} takes nothing away before the coach is there`,
    async ({ page }) => {
      await (hasPassword ? comeFromFormerKiosk : makeKioskBySingleSignOn)(page)
      // The single sign-on helper ends with a reload of its own. Both kinds therefore start at the
      // button for continuing.
      if (hasPassword) await page.reload()
      const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click()
      const isKiosk = () => page.getByText('Kiosk mode active').waitFor()
      // The word only marks the card, which takes the press.
      const askForPin = () => page.getByText('Switch', { exact: true }).click({ force: true })
      const reset = () => page.getByText('Reset with password').click()
      // The kiosk is opened without a connection, so it begins without having asked the server.
      // The connection comes back afterwards, and the attempts start from there.
      await loseConnection(page)
      await press('Continue as martin.osei')
      await enterPin(page)
      await isKiosk()
      await regainConnection(page)

      await askForPin()
      // The PIN is locked before the reset is tried, so the reset has to work as the way out and
      // not as a mere convenience.
      for (let tries = 0; tries < 5; tries++) await enterPin(page, '1111')
      await page.getByText(/^Too many/).waitFor()
      await loseConnection(page)
      await reset()
      // A password can at least be typed without a connection, while the provider's page can't be
      // loaded. Either way, going back has to lead to the kiosk as it was.
      if (hasPassword) await page.getByTestId('password-field').waitFor()
      else await page.getByText(/^No network connection/).waitFor()
      await press('Back')
      await isKiosk()
      await regainConnection(page)

      await askForPin()
      await reset()
      if (hasPassword) {
        // The name is fixed to the coach's. An athlete can't reset the PIN by signing in with a
        // password of their own.
        assert.equal(await page.getByTestId('username-field').isEditable(), false)
        await page.getByTestId('password-field').fill('Northside8')
        await page.getByTestId('submit-button').click()
        await page.getByText('The username or password you have entered is invalid.').waitFor()
      } else {
        // The provider accepts this person, but it isn't the coach. The app has to compare who
        // came back, and answers as it does to a wrong password.
        await signInAtProvider(page, 'maya.thornton')
        await page.getByText('The username or password you have entered is invalid.').waitFor()
      }
      // Two failures have gone before, one offline and one refused. The kiosk still has to be
      // there, for nothing may be given up until the coach has been recognised.
      await press('Back')
      await isKiosk()

      await askForPin()
      await reset()
      if (hasPassword) {
        await page.getByTestId('password-field').fill('Northside7')
        await page.getByTestId('submit-button').click()
      } else {
        await signInAtProvider(page, 'martin.osei')
        await press('Cancel')
      }
      // Both ways meet here. Once the coach has signed in, a new PIN replaces the locked one.
      await page.getByText('Setup your PIN').waitFor()
      await enterPin(page, '1234')
      await page.getByText('Confirm your PIN').waitFor()
      await enterPin(page, '1234')
      await isKiosk()
      await askForPin()
      // The new PIN has to open the way out as well, which shows that it was stored and that the
      // lock is gone.
      await enterPin(page, '1234')
      await page.getByRole('button', { name: 'Sprint Squad' }).waitFor()
    },
  )
}

journey('an athlete who signs in at a kiosk can not remove its coach', async ({ page }) => {
  await comeFromFormerKiosk(page)
  await page.reload()
  await page.getByRole('button', { name: 'Use another account' }).click()
  await signInAs(page, 'maya.thornton')
  await page.getByRole('tab', { name: 'Settings' }).click()
  await page.getByRole('button', { name: /^Maya Thornton/ }).click()
  await page.getByRole('button', { name: 'Switch Accounts' }).click()
  await page.getByRole('button', { name: 'Remove' }).press('Enter')
  // Removing the coach's account would end the kiosk, so the app refuses and says why.
  await page.getByText(/^martin.osei uses this device as a kiosk/).waitFor()
  await page.getByRole('button', { name: 'OK' }).click()
  await page.getByRole('button', { name: 'Sign in: martin.osei' }).click()
  await page.getByRole('button', { name: 'Continue as martin.osei' }).click()
  // The coach's account still opens with its PIN and as a kiosk: the attempt has changed nothing.
  await enterPin(page)
  await page.getByText('Kiosk mode active').waitFor()
})

journey(
  'what an athlete writes at a kiosk whose session ends is not lost to the next one who signs in',
  async (there) => {
    const { control, page } = there
    const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click()
    const weight = page.getByTestId('form.field.Weight (kg)').getByRole('textbox')
    await comeFromFormerKiosk(page)
    await closeWelcome(page)
    await page.getByRole('tab', { name: 'Add Data' }).click()
    await press('Body Measurements')
    await page.getByText('Ella', { exact: true }).click()
    await weight.fill('58.8')
    // The session ends while the form is filled in, so the athlete learns of it only on saving.
    // The value then exists nowhere but in the open form.
    await control('site', { endSessions: true })
    await page.getByTestId('submit-button').click()
    await press('Sign in')
    await press('Use another account')
    await page.getByTestId('url-field').fill('demo.example.com/northside')
    await page.getByTestId('username-field').fill('maya.thornton')
    await page.getByTestId('password-field').fill('Northside7')
    await page.getByRole('checkbox').last().click()
    await press('Sign in')
    // Somebody else's sign-in would drop the open form. The app asks first, and Cancel leads back
    // to the accounts instead of going on.
    await page.getByText(/^This form entry has not been saved/).waitFor()
    await press('Cancel')
    await press('Continue as martin.osei')
    await enterPin(page)
    // After the detour through another person's sign-in, the form is open again with the value
    // that was typed.
    assert.equal(await weight.inputValue(), '58.8')
  },
)

/**
 * A reply that reports an exception in its body. The app has to recognise the refusal by that, and
 * keep the entry as one that couldn't be uploaded.
 */
const REFUSED = {
  __is_rpc_exception__: true,
  type: 'InvalidEventException',
  value: { detailMessage: 'Nobody weighs that much' },
}

journey(
  "what a coach corrects while an athlete's form is open at the kiosk is the entry itself, and the form stays",
  async ({ control, page, requests }) => {
    const press = (name: string | RegExp) => page.getByRole('button', { name }).last().click()
    // Two forms are open at the same time later on, the athlete's and the coach's correction. The
    // filter picks the one in front, as both have the same test ids.
    const weight = page.getByTestId('form.field.Weight (kg)').getByRole('textbox').filter({ visible: true })
    const save = () => page.getByTestId('submit-button').filter({ visible: true }).click()
    const choose = (name: string) => page.getByText(name, { exact: true }).filter({ visible: true }).click()
    await comeFromFormerKiosk(page)
    await closeWelcome(page)
    await page.getByRole('tab', { name: 'Add Data' }).click()
    await press('Body Measurements')
    await choose('Ella')
    await weight.fill('85')
    await loseConnection(page)
    // Saved without a connection, the entry waits on the device, and the kiosk goes on to the next
    // athlete.
    await save()
    await page.getByText('Select an athlete').waitFor()
    // This has to come before the connection returns. The waiting entry is sent as soon as it can
    // be, and would otherwise be accepted.
    await control('fault', { body: REFUSED, operation: 'event/saveIEvent', times: 1 })
    await regainConnection(page)
    await choose('Hugo')
    // This value isn't saved yet. It has to outlast the coach's correction, which opens the same
    // form for somebody else.
    await weight.fill('92')

    await press('View Uploads')
    await enterPin(page)
    await page.getByText(/^Entered .*\nError uploading/).click()
    await press('Open entry')
    await page.getByText('Ella Novak').filter({ visible: true }).waitFor()
    // The refused value is shown, so the coach corrects that entry and doesn't begin an empty one.
    assert.equal(await weight.inputValue(), '85')
    await weight.fill('58')
    await save()
    // Saving the correction closes the coach's form and uncovers the athlete's, with 92 still in
    // it.
    await page.getByText('Hugo Martin').filter({ visible: true }).waitFor()
    assert.equal(await weight.inputValue(), '92')
    await save()
    await eventually(async () => {
      const sent = (await requests()).filter(({ path }) => path.endsWith('saveIEvent'))
      const entries = sent.map(({ body }) => Object(body).event.value)
      // Three saves, in this order: the refused 85, its correction to 58 for the same athlete, and
      // then 92 for the next one. A correction that went to the athlete whose form lay beneath
      // would show as 19 with 58.
      assert.deepEqual(
        entries.map(({ userId, rows }) => [userId, Number(rows[0]['Weight (kg)'])]),
        [
          ['18', 85],
          ['18', 58],
          ['19', 92],
        ],
      )
    })
  },
)

/**
 * The reply of a server that no longer accepts the stored password. It serves two journeys: one
 * where it stays in force and one where it is given once.
 */
const REFUSAL = {
  __is_rpc_exception__: true,
  type: 'LoginException',
  value: { detailMessage: 'Username or password incorrect' },
}

journey('no way leads behind the sign-in of a kiosk whose session has ended', async ({ control, page }) => {
  await comeFromFormerKiosk(page)
  await closeWelcome(page)
  // The session is gone and signing in again is refused, so the app can't quietly restore it.
  // Going offline and coming back then makes it find out.
  await control('site', { endSessions: true })
  await control('fault', { body: REFUSAL, operation: 'user/loginUser' })
  await page.context().setOffline(true)
  await page.getByText('Offline', { exact: true }).first().waitFor()
  await page.context().setOffline(false)
  await page.getByRole('button', { name: 'Use another account' }).click()
  // A phone still shows the button while its screen slides away.
  await page.getByRole('button', { name: 'Back' }).evaluate((button: HTMLElement) => {
    // Both clicks run in the same call, before the page can draw again. The second one thus hits a
    // button whose screen is already on its way out, and must not go back one step too far.
    button.click()
    button.click()
  })
  await page.getByRole('button', { name: 'Continue as martin.osei' }).click()
  await page.getByText('Enter your PIN').waitFor()
  // The PIN screen is in front, and no tab may be visible beside it: a visible one would lead into
  // the app without the PIN.
  assert.equal(await page.getByRole('tab').filter({ visible: true }).count(), 0)
})

journey('a kiosk whose coach has a new password stays one', async ({ control, page }) => {
  await comeFromFormerKiosk(page)
  await page.reload()
  // Refused once, the stored password no longer counts and the app has to ask for it. The next
  // attempt, with the password typed in, gets through.
  await control('fault', { body: REFUSAL, operation: 'user/loginUser', times: 1 })
  await page.getByRole('button', { name: 'Continue as martin.osei' }).click()
  await enterPin(page)
  await page.getByTestId('password-field').fill('Northside7')
  await page.getByTestId('submit-button').click()
  // The new sign-in must bring back the kiosk and not the coach's full app, which would be open to
  // whoever stands there.
  await page.getByText('Kiosk mode active').waitFor()
  // The word only marks the card, which takes the press.
  await page.getByText('Switch', { exact: true }).click({ force: true })
  // The PIN has not changed with the password, so the one from before still leads out.
  await enterPin(page)
  await page.getByRole('button', { name: 'Sprint Squad' }).waitFor()
})

// The same exploration runs for two coaches, so that the result doesn't hang on the rights of one
// account.
for (const [username, name] of [
  ['martin.osei', 'Martin Osei'],
  ['ines.aguilar', 'Ines Aguilar'],
]) {
  journey(
    `whatever athletes press beside their forms at the kiosk of ${username} leads to the PIN`,
    async ({ page }) => {
      await comeFromFormerKiosk(page, username)
      await closeWelcome(page)
      // Nobody presses on there: its own ways on are those of the journeys above.
      const known = new Set(['PIN Enter your PIN'])
      const places: string[] = []
      const visit = async (place: string) => void places.push(place)
      for (const tab of ['Home', 'Add Data', 'Settings']) {
        await page.getByRole('tab', { name: tab }).click()
        await explore(page, { known, visit })
      }
      // The list has to match exactly, in its order and without anything more. A single button
      // that led to a report or a dashboard would add a fifth place and fail the journey.
      assert.deepEqual(places, [
        `Home ${name}`,
        'AthleteSelection Select an athlete',
        `Add Data ${name}`,
        `Settings ${name}`,
      ])
    },
  )
}
