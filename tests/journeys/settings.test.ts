/*
 * Changes passwords, PIN, widgets, language, picture and personal details from the settings, and
 * checks that each change ends up with the right account. The helpers at the top lead to the
 * profile or the account form, and saveAccount adds the password that saving asks for. Several
 * journeys sign in a second time, in a new browser context or after a reload, since only that
 * shows what was kept and for whom. Lost replies, ended sessions and a missing connection are set
 * up right before the action they should meet.
 */
import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { loseConnection } from './connection.ts'
import { inFront } from './inFront.ts'
import { journey } from './journey.ts'
import { type Credentials, fillSignIn, signInAs } from './signInAs.ts'
import { whenChecked } from './whenChecked.ts'

/**
 * The name is matched as a part of the button's label, so further text on the button does no harm.
 */
const openProfile = async (page: Page, name: string) => {
  await page.getByRole('tab', { name: 'Settings' }).click()
  await page.getByRole('button', { name }).click()
}

/** On a device that is to know the account from then on, which needs nothing to guard it. */
const signInToStay = async (page: Page, credentials: Credentials) => {
  await page.getByTestId('url-field').waitFor()
  // The box has to be ticked before the form is sent, because the sign-in is what decides whether
  // the account is kept.
  await page.getByRole('checkbox', { name: 'Remember me' }).click()
  await fillSignIn(page, credentials)
  await page.getByRole('button', { name: 'Cancel' }).click()
  await page.getByRole('tab').first().waitFor()
}

/**
 * Leaves the page on the account form, signed in without being remembered.
 */
const openAccount = async (page: Page) => {
  await signInAs(page, 'maya.thornton')
  await openProfile(page, 'Maya Thornton')
  await page.getByRole('button', { name: 'Account Settings' }).click()
}

/**
 * There has to be an unsaved change, as the save button is disabled otherwise. The password
 * confirmed here is the one the account starts with.
 */
const saveAccount = async (page: Page) => {
  await page.getByTestId('save-button').click()
  await page.getByTestId('confirm-password-field').fill('Northside7')
  await page.getByTestId('confirm-password-button').click()
}

/**
 * Setting up, confirming and signing in use the same four digits, so the three calls have to
 * agree.
 */
const enterPin = async (page: Page) => {
  await page.getByTestId('pin1').click()
  await page.keyboard.type('2580')
}

journey('a coach changes the password, and signs out and in with it', async ({ control, page }) => {
  await signInAs(page, 'martin.osei')
  await page.getByRole('tab', { name: 'Settings' }).click()
  await page.getByRole('button', { name: /^Security/ }).click()
  await page.getByRole('button', { name: 'Change Password' }).click()
  await page.getByTestId('existing-password-field').fill('Northside7')
  await page.getByTestId('password-field').fill('Poolhouse8')
  await page.getByTestId('confirm-password-field').fill('Poolhouse8')
  // The site has the new password, and the app never hears of it.
  await control('fault', { drop: 'reply', operation: 'membership/updateAccountDetails', times: 1 })
  await page.getByTestId('submit-button').click()
  // The message has to appear although the reply was lost, so the page cannot rely on that reply
  // alone.
  await page.getByText('Password changed successfully!').waitFor()

  // The page goes to Home by itself. Opening the settings before that has happened could be undone
  // by it.
  await page.getByRole('tab', { name: 'Home', selected: true }).waitFor()
  await openProfile(page, 'Martin Osei')
  await page.getByRole('button', { name: 'Sign out' }).click()
  await signInAs(page, 'martin.osei', { password: 'Poolhouse8' })
})

journey('two accounts on two sites are switched from the settings, and each keeps its widgets', async ({ page }) => {
  await signInToStay(page, { username: 'martin.osei' })
  await page.getByRole('button', { name: 'Customize homepage' }).click()
  await page.getByTestId('active-widget--favoriteDashboards').getByText('Favorite Dashboards', { exact: true }).click()
  await page.getByTestId('save-button').click()
  await page.getByRole('button', { name: 'Back' }).click()
  // Limited to the home screen, because the list for customizing it holds the same words.
  const dashboards = page.getByTestId('Home').getByText('Favorite Dashboards', { exact: true })
  await dashboards.waitFor({ state: 'detached' })

  await openProfile(page, 'Martin Osei')
  await page.getByRole('button', { name: 'Switch Accounts' }).click()
  await page.getByRole('link', { name: 'Sign into a new account' }).click()
  await signInToStay(page, { site: 'other.example.com/southside', username: 'clara.whitlock' })
  // The second account has not changed anything, so it still has the widget that the first one
  // removed.
  await dashboards.waitFor()

  await openProfile(page, 'Clara Whitlock')
  await page.getByRole('button', { name: 'Switch Accounts' }).click()
  await page.getByRole('button', { name: 'Sign in: martin.osei' }).click()
  await page.getByRole('button', { name: 'Continue as martin.osei' }).click()
  await page.getByTestId('password-field').fill('Northside7')
  await page.getByTestId('submit-button').click()
  await page.getByText('Martin Osei').waitFor()
  // count() does not wait, and an unfinished home screen would have no widget either. The group
  // shows that the content is there.
  await page.getByText('Current Group').waitFor()
  assert.equal(await dashboards.count(), 0)
})

journey('a PIN is set up by an account that was not to be remembered, and asked for', async ({ page }) => {
  await signInAs(page, 'martin.osei')
  await page.getByRole('tab', { name: 'Settings' }).click()
  await page.getByRole('button', { name: /^Security/ }).click()
  await page.getByRole('switch', { name: 'Enable PIN Login' }).click()
  // A wrong password first: the switch must not lead on to the PIN before the right one is given.
  await page.getByTestId('confirm-password-field').fill('Northside')
  await page.getByTestId('confirm-password-button').click()
  await page.getByText('Incorrect password. Please try again').waitFor()
  await page.getByTestId('confirm-password-field').fill('Northside7')
  await page.getByTestId('confirm-password-button').click()
  await enterPin(page)
  // Both rounds use the same fields. Without this wait the second PIN could be typed into the
  // first round.
  await page.getByText('Confirm your PIN').waitFor()
  await enterPin(page)
  await page.getByRole('switch', { checked: true, name: 'Enable PIN Login' }).waitFor()

  await page.reload()
  // The account was not remembered at sign-in, so being offered here is a result of setting up the
  // PIN.
  await page.getByRole('button', { name: 'Continue as martin.osei' }).click()
  await enterPin(page)
  await page.getByRole('tab', { name: 'Home' }).waitFor()
})

journey('a change of the account keeps what another device has changed in it', async ({ control, page }) => {
  await openAccount(page)
  // A page made by the browser has a context of its own, with separate cookies and storage, and so
  // stands for another device. A page from the same context would share the sign-in.
  const other = await page.context().browser()!.newPage()
  await other.goto(page.url())
  await openAccount(other)
  await other.getByTestId('profile-emailAddress').fill('maya@example.com')
  await saveAccount(other)
  // A disabled button means that the form has no unsaved change left, so the e-mail address is
  // stored before the other device goes away.
  await other.getByRole('button', { name: 'Save changes', disabled: true }).waitFor()
  await other.close()

  await page.getByTestId('profile-knownAs').fill('May')
  // The first page still shows the old e-mail address, and now it also misses the reply to its own
  // save.
  await control('fault', { drop: 'reply', operation: 'membership/updateAccountDetails', times: 1 })
  await saveAccount(page)
  await page.getByRole('button', { name: 'Save changes', disabled: true }).waitFor()
  // The address from the other device has to win over the old one that this form was opened with,
  // while its own new name stays.
  assert.equal(await page.getByTestId('profile-emailAddress').inputValue(), 'maya@example.com')
  assert.equal(await page.getByTestId('profile-knownAs').inputValue(), 'May')
})

const choosePicture = async (page: Page) => {
  await page.getByTestId('profile-picture').click()
  // The wait has to start before the click, or the event could pass before anybody listens.
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    page.getByRole('button', { name: 'Upload From Photo Library' }).click(),
  ])
  // The type and the name make it a picture; the content is just 1000 zero bytes.
  await chooser.setFiles({ buffer: Buffer.alloc(1000), mimeType: 'image/png', name: 'me.png' })
}

journey('a picture that could not be sent stays until it is, and a new language names the forms', async (there) => {
  const { control, page } = there
  // Both conditions have to hold for one element: the save button, and that it is disabled because
  // nothing is left to save.
  const saved = page.getByTestId('save-button').and(page.locator('[aria-disabled=true]'))
  await openAccount(page)
  await control('fault', { operation: 'fileupload', status: 503, times: 1 })
  await choosePicture(page)
  const tryAgain = page.getByRole('button', { name: 'Try again' })
  await tryAgain.waitFor()
  await page.getByTestId('profile-knownAs').fill('May')
  // The name is saved on its own while the picture is still waiting to be sent.
  await saveAccount(page)
  await saved.waitFor()
  await tryAgain.click()
  await tryAgain.waitFor({ state: 'detached' })
  await page.getByRole('combobox', { name: 'Language' }).click()
  await page.getByText('Deutsch').click()
  await saveAccount(page)
  await saved.waitFor()

  // From here on the labels are German, so the English names would find nothing.
  await page.getByRole('button', { name: 'Zurück' }).last().click()
  await page.getByRole('tab', { name: 'Eingabe' }).click()
  // The search is typed in the new language and in lower case, so it finds the form only if its
  // name has been translated as well.
  await page.getByPlaceholder('Alle Ereignisformulare durchsuchen').fill('befinden')
  await page.getByRole('button', { exact: true, name: 'Tägliches Befinden' }).waitFor()
})

journey('what somebody writes about themselves outlasts the session', async (there) => {
  const { control, page } = there
  // Called right before the step that should discover the end of the session.
  const endSession = async () => {
    await whenChecked(there)
    await control('site', { endSessions: true })
  }
  // The button that leads to the sign-in differs: a failed picture offers "Try again", the other
  // places "Sign in". The last click is on the sign-in form itself.
  const signInAgain = async (way = 'Sign in') => {
    await page.getByRole('button', { name: way }).click()
    await page.getByTestId('password-field').fill('Northside7')
    await page.getByRole('button', { name: 'Sign in' }).click()
  }
  await openAccount(page)

  await endSession()
  await choosePicture(page)
  await page.getByText('Sign in again to send it').waitFor()
  await signInAgain('Try again')
  await page.getByText('Sign in again to send it').waitFor({ state: 'detached' })

  await page.getByTestId('profile-knownAs').fill('May')
  await endSession()
  await saveAccount(page)
  await signInAgain()
  // The first attempt was stopped by the ended session. The name is still in the form, but saving
  // has to be confirmed with the password again.
  await saveAccount(page)
  await page.getByTestId('confirm-password-field').waitFor({ state: 'detached' })
  assert.equal(await page.getByTestId('profile-knownAs').inputValue(), 'May')

  await page.getByRole('tab', { name: 'Athlete Profile' }).click()
  const nickname = page.getByTestId('form.field.Nickname').getByRole('textbox')
  await nickname.fill('Mayflower')
  await endSession()
  await inFront(page, 'submit-button').click()
  await signInAgain()
  // The nickname was typed before the session ended and has to be in the same field after signing
  // in.
  assert.equal(await nickname.inputValue(), 'Mayflower')
})

journey('the tabs of the account stay when the connection goes', async ({ page }) => {
  await openAccount(page)
  await page.getByRole('tab', { name: 'Athlete Profile' }).click()
  await page.getByTestId('form.field.Nickname').waitFor()
  await loseConnection(page)
  // "Athlete Profile" contains "Profile" too, so the name has to match exactly.
  await page.getByRole('tab', { exact: true, name: 'Profile' }).click()
  await page.getByTestId('profile-knownAs').waitFor()
})

journey('what somebody changes of their own account and profile outlasts somebody else at work', async ({ page }) => {
  const press = (name: string) => page.getByRole('button', { name }).click()
  // Somebody else signs in on the same device between two reloads, and then the first person
  // returns. The draft has to be offered to its owner afterwards, so it cannot depend on the page
  // staying open or on nobody else signing in.
  const goOn = async () => {
    await page.reload()
    await signInAs(page, 'ruby.sinclair')
    await page.reload()
    await signInAs(page, 'maya.thornton')
    await press('Go on')
  }
  const knownAs = page.getByTestId('profile-knownAs')
  await openAccount(page)
  await knownAs.fill('May')
  await goOn()
  assert.equal(await knownAs.inputValue(), 'May')
  await page.getByRole('tab', { name: 'Athlete Profile' }).click()
  // The changed name is still unsaved, so leaving its tab brings up a question, and this answer
  // goes on without saving.
  await press('Exit')

  const nickname = page.getByTestId('form.field.Nickname').getByRole('textbox')
  await nickname.fill('Mayflower')
  await goOn()
  assert.equal(await nickname.inputValue(), 'Mayflower')
  await page.getByTestId('submit-button').last().click()
  await page.getByText('Saved!').waitFor()
})
