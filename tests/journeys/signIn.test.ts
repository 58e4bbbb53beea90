/*
 * Walks the ways into the app in a browser: password, PIN, single sign-on, an OAuth provider, an
 * invitation link, and the renewal of a session that the server has ended. Every walk goes through
 * `road`, which searches the page's storages for secrets once the walk is done. The walks steer
 * the server with `control` (faults, delays, ended sessions) and read from `requests` what the app
 * has sent. A fault is set just ahead of the step that should meet it, so the order of the lines
 * matters. `writeWhileSessionEnds` and `withdrawConsent` bring about the states that several walks
 * share.
 */
import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { loseConnection, regainConnection } from './connection.ts'
import { eventually } from './eventually.ts'
import { inFront } from './inFront.ts'
import { type Device, type Journey, journey, type LoggedRequest } from './journey.ts'
import { enterPin, fillSignIn, PIN, signInAs, signInRemembered } from './signInAs.ts'

/** Passwords, PINs and session tokens, as they would stand in a stored text. */
const SECRETS = /Northside7|"2580\\*"|[0-9A-F]{32}/

/**
 * Runs inside the page, where the entries of a storage are its own properties, so `Object.entries`
 * lists the saved keys with their texts. Both storages end up in one flat list.
 */
const storedTexts = (page: Page) =>
  page.evaluate(() =>
    [localStorage, sessionStorage].flatMap((storage) =>
      Object.entries(storage).map(([name, text]) => ({ name, text: String(text) })),
    ),
  )

/** A road into the app, which leaves no secret on the device outside the stores for credentials and cookies. */
const road = (name: string, walk: (journey: Journey) => Promise<void>, device?: Device) =>
  journey(
    name,
    async (there) => {
      // The storages are read only after the walk, so what counts is what the device holds at its
      // end, on the page that the journey started with.
      await walk(there)
      const texts = await storedTexts(there.page)
      // Without this, a page that has stored nothing at all would pass the search for leaks
      // without proving anything.
      assert.ok(texts.length > 0)
      // An entry is a leak if its name starts with neither `credentials/` nor `cookies/` and its
      // text matches. Comparing the list with an empty one, instead of its length with 0, makes a
      // failure show the entries themselves.
      const leaks = texts.filter((stored) => !/^(credentials|cookies)\//.test(stored.name) && SECRETS.test(stored.text))
      assert.deepEqual(leaks, [])
    },
    device,
  )

/**
 * A string matches any part of a button's name, in upper or lower case, and the click fails if two
 * buttons match. Where one name contains another, callers pass a RegExp: `/^Accept$/` leaves out
 * "Accept before continuing".
 */
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).click()
/**
 * The tabs stand for being signed in. `first()` is needed because waiting for a locator that
 * matches several elements throws.
 */
const atHome = (page: Page) => page.getByRole('tab').first().waitFor()

/** The app is closed and opened again. */
const comeBack = async (page: Page) => {
  // A reload drops whatever the app held in memory and keeps its storages, so what is offered
  // afterwards comes from the device.
  await page.reload()
  // This works only when an account is offered with "Continue as". After a sign-out the button
  // reads "Sign in: …", and a walk has to reload the page itself.
  await page.getByRole('button', { name: /^Continue as/ }).waitFor()
}

/**
 * The part of the path after the last slash: a path ending in `user/loginUser` gives `loginUser`.
 * Faults are named with the longer form, the checks on requests with this short one.
 */
const operationOf = ({ path }: LoggedRequest) => path.slice(path.lastIndexOf('/') + 1)

road('Somebody is remembered, and comes back with a PIN', async ({ page, requests }) => {
  await signInRemembered(page, 'maya.thornton', 'PIN')
  // The server counts days by it.
  await eventually(async () => {
    // The log is read inside the callback, so a repeated try sees requests that have arrived
    // since.
    const asked = (await requests()).map(operationOf)
    assert.equal(asked.filter((operation) => operation === 'updateTimezoneForCurrentUser').length, 1)
  })

  await comeBack(page)
  await press(page, 'Continue as maya.thornton')
  await enterPin(page, PIN)
  await atHome(page)
})

road('Whoever is saved reaches their PIN after the session of a visitor has ended', async ({ control, page }) => {
  await signInRemembered(page, 'maya.thornton', 'PIN')
  await comeBack(page)
  await press(page, 'Use another account')
  await signInAs(page, 'martin.osei')
  // Martin signed in without "Remember me", so nothing on the device can renew his session. He is
  // asked for his password, and "Back" from there has to lead to the saved accounts.
  await control('site', { endSessions: true })
  await loseConnection(page)
  await page.context().setOffline(false)
  await press(page, 'Continue as martin.osei')
  await page.getByTestId('password-field').waitFor()
  await press(page, 'Back')
  await press(page, 'Use another account')
  await press(page, 'Switch: maya.thornton')
  await press(page, 'Continue as maya.thornton')
  await enterPin(page, PIN)
  await atHome(page)
})

road('After five wrong PINs only the password counts', async ({ page, requests }) => {
  await signInRemembered(page, 'maya.thornton', 'PIN')
  await comeBack(page)
  await press(page, 'Continue as maya.thornton')
  // Four attempts run here, 1 to 4, and each gets the ordinary message. The fifth stands below the
  // loop because it is answered differently and locks the field.
  for (let attempt = 1; attempt < 5; attempt++) {
    await enterPin(page, '1111')
    await page.getByText('Incorrect pin, please try again.').waitFor()
  }
  await enterPin(page, '1111')
  await page.getByText(/^Too many failed PIN login attempts/).waitFor()
  assert.equal(await page.getByTestId('pin1').isEditable(), false)

  // Opening the app again must not give the PIN another chance: the same button now leads to the
  // password.
  await comeBack(page)
  await press(page, 'Continue as maya.thornton')
  assert.equal(await page.getByTestId('password-field').inputValue(), '')
  // The one `loginUser` is Maya's first sign-in. The five wrong PINs were turned down without
  // asking the server, and reopening the app sent no sign-in either.
  assert.equal((await requests()).filter((request) => operationOf(request) === 'loginUser').length, 1)
  await page.getByTestId('password-field').fill('Northside7')
  await press(page, 'Sign in')
  await atHome(page)
})

road('While the server is down a PIN opens what is on the device', async ({ control, page, requests }) => {
  await signInRemembered(page, 'maya.thornton', 'PIN')
  // The device writes it a moment later.
  await page.waitForFunction(() => Object.values(localStorage).some((text) => String(text).includes('"offlineUser":{')))
  await comeBack(page)
  await press(page, 'Continue as maya.thornton')
  // Set only after the app has loaded again, so that it is the PIN that meets a failing server,
  // not the page.
  await control('fault', { operation: '*', status: 503 })
  await enterPin(page, PIN)
  await atHome(page)
  await page.getByText('Offline', { exact: true }).filter({ visible: true }).waitFor()

  // With `times: 0` the fault is over, and the app has to sign in by itself: nothing is pressed
  // from here on.
  await control('fault', { operation: '*', times: 0 })
  await eventually(async () => {
    const signIns = (await requests()).filter((request) => operationOf(request) === 'loginUser')
    // Only the last sign-in counts, since earlier ones may have been answered with 503. With no
    // sign-in in the log, `undefined` fails the comparison as well.
    assert.equal(signIns.at(-1)?.status, 200)
  })
  // `innerText` leaves out what is not displayed, so a hidden notice does not hold this up.
  await page.waitForFunction(() => !/Offline|Connecting/.test(document.body.innerText))
})

road('Terms are read and accepted before anything else opens', async ({ control, page, requests }) => {
  // One failed request for a document is enough to bring up "Try again", which is pressed once the
  // form has been sent.
  await control('fault', { operation: 'termsdocument/getById', status: 503, times: 1 })
  await fillSignIn(page, { username: 'liam.castro' })
  const proceed = page.getByRole('button', { name: 'Accept before continuing' })
  await press(page, 'Try again')
  const agreement = page.getByRole('checkbox', { name: 'Athlete Agreement' })
  // One tick out of two leaves the button disabled. The second click takes that tick back, so that
  // accepting the other document on its own page happens with this one open again.
  await agreement.click()
  assert.equal(await proceed.isEnabled(), false)
  await agreement.click()
  await page.getByRole('link', { name: 'Use of Health Data' }).click()
  await page.getByText('Injuries and illnesses are seen by the medical staff alone.').waitFor()
  await press(page, /^Accept$/)
  // A tick that was taken back gives no consent.
  assert.ok(!(await requests()).some((request) => operationOf(request) === 'acceptTermsDocument'))
  await agreement.click()
  // The first "Continue" meets this fault and shows the message. The second goes through because
  // the fault counts once, and the ticks are still there.
  await control('fault', { operation: 'user/acceptTermsDocument', status: 503, times: 1 })
  await press(page, 'Continue')
  await page.getByText('The server did not respond as expected.').waitFor()
  await press(page, 'Continue')
  await atHome(page)
})

const singleSignOn = [
  { provider: 'Northside Staff Login', site: 'demo.example.com/northside', username: 'hugo.martin' },
  { provider: 'Club Login', site: 'other.example.com/southside', username: 'amara.diallo' },
]
// Each entry becomes a test of its own, with its own provider, site and user.
for (const { provider, site, username } of singleSignOn) {
  road(`Single sign-on with ${provider}`, async ({ control, page }) => {
    // `fillSignIn` cannot be used here, because it fills in a password, and for these sites the
    // password field has to disappear once address and name are known.
    await page.getByTestId('url-field').fill(site)
    await page.getByTestId('username-field').fill(username)
    await page.getByTestId('username-field').blur()
    await page.getByTestId('password-field').waitFor({ state: 'hidden' })
    await page.getByRole('checkbox', { name: 'Remember me' }).click()
    await page.getByRole('checkbox').last().click()
    await press(page, `Login with ${provider}`)
    // A frame locator looks for its frame anew at each use, so the same constant still serves
    // after the page has been reloaded further down.
    const providerPage = page.frameLocator('iframe[title=Page]')
    await providerPage.getByLabel('User name').fill(username)
    await providerPage.getByLabel('Password').fill('Northside7')
    // Set after the provider's form is filled in and before it is sent, so that the failure falls
    // between the provider's yes and the app's start.
    await control('fault', { operation: 'application/getApplicationDescriptionMobile', status: 503, times: 2 })
    await providerPage.getByRole('button', { name: 'Sign in' }).click()
    await press(page, 'Try again')
    await press(page, 'Cancel')
    // The rights come with the last answer of all.
    await page.getByRole('tab', { name: 'Add Data' }).waitFor()

    await comeBack(page)
    await press(page, `Continue as ${username}`)
    // The provider would let in whoever holds the device, if the page still had its cookies.
    await providerPage.getByLabel('User name').waitFor()
  })
}

road('A sign-in on the page of an OAuth provider comes back into the app', async ({ control, page }) => {
  // The button shows all the same.
  await control('fault', { operation: 'user/generateOAuthRedirectLink', status: 503, times: 1 })
  // Takes the page as a parameter because the app goes on in the window that the provider opened:
  // the second call starts from there.
  const openProvider = async (app: Page) => {
    await app.getByTestId('url-field').fill('demo.example.com/northside')
    await app.getByTestId('url-field').blur()
    await app.getByRole('checkbox').last().click()
    // Listening has to begin before the button is pressed, or a window that opens at once would be
    // missed. That is why the promise is awaited only at the end.
    const opened = app.waitForEvent('popup')
    await press(app, 'Login with Sport Passport')
    return opened
  }
  const providerPage = await openProvider(page)
  await providerPage.getByLabel('User name').fill('maya.thornton')
  await providerPage.getByLabel('Password').fill('Northside7')
  await providerPage.getByRole('button', { name: 'Sign in' }).click()
  await press(providerPage, 'Cancel')
  await atHome(providerPage)

  await providerPage.getByRole('tab', { name: 'Settings' }).click()
  await press(providerPage, /^Maya Thornton/)
  await press(providerPage, 'Sign out')
  // Whoever comes next is not let in as her.
  await press(providerPage, 'Login with new account')
  // The provider has to ask for a user name again. If its session had outlived the sign-out, this
  // field would not appear.
  await (await openProvider(providerPage)).getByLabel('User name').waitFor()
})

road('An invitation signs in without a password, once it is a good one', async ({ address, control, page }) => {
  // The whole invitation travels as one parameter. `URLSearchParams` encodes its `&` and `=`,
  // which would otherwise split `site` and `token` off into parameters of the outer address.
  const follow = (token: string) => {
    const link = `https://login.example.com/?server=demo.example.com&site=northside&token=${token}`
    return page.goto(`${address}/?${new URLSearchParams({ link })}`)
  }
  await follow('welcome-zoe-81d3be')
  await page.getByText(/^That login link has expired/).waitFor()
  // She may never have seen the site's address, and every other way in needs it.
  await inFront(page, 'site-name-field').waitFor()
  // Kai reads Japanese. His link counts once, so a request that fails after it costs him nothing.
  await control('fault', { operation: 'application/getApplicationDescriptionMobile', status: 503, times: 1 })
  await follow('welcome-kai-5f0c2a')
  await press(page, 'PIN')
  // Whoever has stepped back follows the same link again.
  await page.getByRole('link', { name: 'パスワードでサインイン' }).click()
  await inFront(page, 'password-field').waitFor()
  await follow('welcome-kai-5f0c2a')
  await press(page, 'PIN')
  await enterPin(page, PIN)
  // The PIN is typed twice, and this heading, "confirm the PIN" in Japanese, marks the second
  // round. Typing before it shows could send the digits to the first round's fields.
  await page.getByText('PINを確認').first().waitFor()
  await enterPin(page, PIN)
  await atHome(page)

  // Opened without the link this time, so what lets him in is the saved account and its PIN. The
  // button is found by his name, as its other words depend on the language.
  await page.goto(address)
  await press(page, /kai/)
  await enterPin(page, PIN)
  await atHome(page)

  // The PIN still opens the account, but the link behind it is used up and cannot start another
  // session. He has to be told, and then be given the other ways in.
  await control('site', { endSessions: true })
  await page.goto(address)
  await press(page, /kai/)
  await enterPin(page, PIN)
  await page.getByText(/^Your login link works only once/).waitFor()
  // The site's other ways in come later, and push the next one down.
  await page.getByRole('button', { name: 'Login with Sport Passport' }).waitFor()
  await page.getByText(/has become invalid/).waitFor({ state: 'detached' })
  await press(page, 'Forgot password')
  await page.getByTestId('email-field').waitFor()
  await inFront(page, 'site-name-field').waitFor()
})

road('Two people share a device', async ({ page }) => {
  await signInRemembered(page, 'maya.thornton', 'PIN')
  await comeBack(page)
  await press(page, 'Use another account')
  // "Cancel" declines the PIN, so the two saved accounts differ in how they are guarded. Martin
  // was the last one in, and Maya is reached by switching.
  await signInRemembered(page, 'martin.osei', 'Cancel')

  await comeBack(page)
  await press(page, 'Use another account')
  await press(page, 'Switch: maya.thornton')
  await press(page, 'Continue as maya.thornton')
  await enterPin(page, PIN)
  await atHome(page)
})

road(
  'After a sign-out the accounts that are saved here are listed, also when the app is opened again',
  async ({ page }) => {
    await signInRemembered(page, 'maya.thornton', 'PIN')
    await comeBack(page)
    await press(page, 'Use another account')
    await signInRemembered(page, 'martin.osei', 'Cancel')
    await page.getByRole('tab', { name: 'Settings' }).click()
    await press(page, 'Martin Osei')
    await press(page, 'Sign out')
    await page.getByRole('button', { name: 'Sign in: martin.osei' }).waitFor()

    // A plain reload, since `comeBack` waits for "Continue as", which is not what the list shows
    // after a sign-out.
    await page.reload()
    await press(page, 'Login with new account')
    await press(page, 'Back')
    await press(page, 'Sign in: maya.thornton')
    await enterPin(page, PIN)
    await atHome(page)
  },
)

road('Another account chosen by mistake, and a sign-in that hangs, lead back', async ({ control, page }) => {
  await signInRemembered(page, 'maya.thornton', 'PIN')
  await comeBack(page)
  // With the page's clock replaced, the 15 seconds until the app offers a way back pass at once.
  // The server's delay of 100 seconds is not shortened by it, so the sign-in is still hanging
  // then.
  await page.clock.install()
  await control('fault', { delay: 100_000, operation: 'user/loginUser', times: 1 })
  await press(page, 'Use another account')
  await fillSignIn(page, { site: 'other.example.com/southside', username: 'martin.osei' })
  await page.getByText('Logging in...').waitFor()
  await page.clock.fastForward(15_000)
  await press(page, 'Go back')
  await press(page, 'Back')
  await press(page, 'Continue as maya.thornton')
  await enterPin(page, PIN)
  await atHome(page)
})

road('Whoever has left the sign-in is let in nowhere by a late answer', async ({ control, page, requests }) => {
  await signInRemembered(page, 'maya.thornton', 'PIN')
  await comeBack(page)
  await press(page, 'Use another account')
  // The answer is held back for 3 seconds and Martin leaves before that. The wait of 5 seconds
  // below covers its arrival and leaves 2 for anything the app might do with it.
  await control('fault', { operation: 'user/loginUser', replyDelay: 3000, times: 1 })
  await fillSignIn(page, { username: 'martin.osei' })
  await page.getByText('Logging in...').waitFor()
  await press(page, 'Back')
  await page.getByRole('button', { name: 'Continue as maya.thornton' }).waitFor()
  // As long as the answer takes, and what would follow.
  await page.waitForTimeout(5000)
  const asked = (await requests()).map(operationOf)
  // The first thing that is asked for whoever is in.
  assert.ok(!asked.slice(asked.lastIndexOf('loginUser')).includes('all'))
  await press(page, 'Continue as maya.thornton')
  await enterPin(page, PIN)
  await atHome(page)
  await page.getByText('Maya Thornton').first().waitFor()
})

road('An answer that nobody waits for any more signs nobody in as somebody else', async (there) => {
  const { address, control, page, requests } = there
  await page.clock.install()
  // The answer takes 4 seconds of real time while the page's 15 pass at once. The app has given up
  // on the sign-in when the answer is still to come.
  await control('fault', { operation: 'user/loginUser', replyDelay: 4000, times: 1 })
  await fillSignIn(page, { username: 'martin.osei' })
  await page.getByText('Logging in...').waitFor()
  await page.clock.fastForward(15_000)
  await press(page, 'Go back')
  // Only name and password are replaced. `fillSignIn` would click the terms a second time and so
  // take back the tick.
  await page.getByTestId('username-field').fill('maya.thornton')
  await page.getByTestId('password-field').fill('Northside7')
  // The coach's answer comes between Maya's.
  await control('fault', { operation: 'application/getApplicationDescriptionMobile', replyDelay: 6000, times: 1 })
  await press(page, 'Sign in')
  await atHome(page)

  await eventually(async () => {
    /** It tells whom the server sees in the app's session. */
    const check = (await requests()).findLast((request) => operationOf(request) === 'isLoggedIn')
    assert.ok(check)
    const { headers, host, method, path } = check
    // Repeats the app's latest check from outside the page with the same headers, and so the same
    // session. The user in the reply is the one the server would save data for, whatever name the
    // app displays.
    const reply = await fetch(`${address}/hosts/${host}${path}`, { headers, method })
    assert.equal(Object(await reply.json()).user.username, 'maya.thornton')
  })
})

road('A sign-in without a connection goes on when the connection returns', async ({ page, requests }) => {
  await signInRemembered(page, 'maya.thornton', 'PIN')
  await comeBack(page)
  await page.context().setOffline(true)
  await page.getByText('No internet').waitFor()
  await press(page, 'Continue as maya.thornton')
  await enterPin(page, PIN)
  await atHome(page)

  await page.context().setOffline(false)
  // `textContent` also covers text that is not displayed, so the word has to be gone from the page
  // altogether.
  await page.waitForFunction(() => !document.body.textContent.includes('Offline'))
  const countSignIns = async () => (await requests()).filter((request) => operationOf(request) === 'loginUser').length
  // The first sign-in was counted before the connection went. A second one shows that the app has
  // signed in to the server by itself after the PIN had opened it offline.
  while ((await countSignIns()) < 2) await page.waitForTimeout(100)
  assert.equal(await page.getByRole('tab').first().isVisible(), true)
})

/** The connection goes while somebody is writing, and the server ends their session meanwhile. */
const writeWhileSessionEnds = async ({ control, page }: Journey) => {
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await page.getByRole('button', { exact: true, name: 'Daily Wellness' }).click()
  const hours = page.getByPlaceholder('hh').first()
  await hours.fill('7')
  // The connection goes first, so the app cannot notice the end of the session at once. It finds
  // out on its return, with the 7 already typed.
  await page.context().setOffline(true)
  await page.getByText('Offline').filter({ visible: true }).waitFor()
  await control('site', { endSessions: true })
  await page.context().setOffline(false)
  // The locator is handed back, not its value: the callers read the field after the new sign-in,
  // to see whether the same form is still there.
  return hours
}

road('The form that somebody fills in outlasts a sign-in that is renewed with a code', async (there) => {
  const { control, page } = there
  await control('site', { verificationCode: '123456' })
  const enterCode = async () => {
    await page.getByTestId('code1').click()
    await page.keyboard.type('123456')
  }
  await page.getByRole('checkbox', { name: 'Remember me' }).click()
  await fillSignIn(page, { username: 'tomas.silva' })
  await press(page, 'Cancel')
  await enterCode()
  const hours = await writeWhileSessionEnds(there)
  await enterCode()
  await page.getByTestId('code1').waitFor({ state: 'detached' })
  // The field may pad the hour, so `7` and `07` both pass. An empty field, as a form built anew
  // would have, does not.
  assert.match(await hours.inputValue(), /^0?7$/)
})

/** On another device, where the connection is gone at first. */
const withdrawConsent = async ({ address, page }: Journey) => {
  // A page opened from the browser gets a context of its own, with separate storages and cookies,
  // which makes it a second device. `browser()` can be null in Playwright, hence the `!`.
  const other = await page.context().browser()!.newPage()
  await other.goto(address)
  await signInAs(other, 'maya.thornton')
  await other.getByRole('tab', { name: 'Settings' }).click()
  await press(other, /^Privacy/)
  await press(other, /^Athlete Agreement/)
  await loseConnection(other)
  await press(other, 'Revoke consent and logout')
  await other.getByText(/^No network connection/).waitFor()
  // Only the second attempt withdraws the consent. The first must fail with a message and leave
  // the button usable.
  await regainConnection(other)
  await press(other, 'Revoke consent and logout')
  await other.getByTestId('url-field').waitFor()
  await other.close()
}

road('A consent that was withdrawn is asked for in the middle of a form, and never given unasked', async (there) => {
  const { page, requests } = there
  await signInRemembered(page, 'maya.thornton', 'PIN')
  // Maya is already in on the first device and notices nothing yet. The terms come up when her
  // ended session is renewed, in the middle of the form.
  await withdrawConsent(there)
  const hours = await writeWhileSessionEnds(there)
  const agreement = page.getByRole('checkbox', { name: 'Athlete Agreement' })
  await agreement.waitFor()
  assert.ok(!(await requests()).some((request) => operationOf(request) === 'acceptTermsDocument'))
  await agreement.click()
  await press(page, 'Continue')
  await agreement.waitFor({ state: 'detached' })
  assert.match(await hours.inputValue(), /^0?7$/)
})

road('Terms that one person accepts let nobody else in without theirs', async (there) => {
  const { control, page } = there
  // Maya's consent is withdrawn first, so that she owes one too. Otherwise she would get in by
  // right, and the walk would say nothing about Liam's acceptance.
  await withdrawConsent(there)
  const agreement = page.getByRole('checkbox', { name: 'Athlete Agreement' })
  await fillSignIn(page, { username: 'liam.castro' })
  await agreement.click()
  await page.getByRole('checkbox', { name: 'Use of Health Data' }).click()
  // Without `times` the delay holds for both documents that Liam accepts. He is gone from the form
  // long before the answers arrive.
  await control('fault', { operation: 'user/acceptTermsDocument', replyDelay: 8000 })
  await press(page, 'Continue')
  await press(page, 'Back')
  await page.getByTestId('username-field').fill('maya.thornton')
  await page.getByTestId('password-field').fill('Northside7')
  await press(page, 'Sign in')
  await agreement.waitFor()
  // As long as Liam's answers take.
  await page.waitForTimeout(8000)
  assert.equal(await agreement.isVisible(), true)
  // The form alone would not prove it, as the app could have opened behind it. No tab at all means
  // that nobody is in.
  assert.equal(await page.getByRole('tab').count(), 0)
})

road('The form that a guest fills in outlasts the session, and the password is asked for', async (there) => {
  const { page } = there
  // "Remember me" stays unticked, so the device has nothing to renew the session with, and the
  // password must be typed over the open form.
  await fillSignIn(page, { username: 'maya.thornton' })
  const hours = await writeWhileSessionEnds(there)
  await page.getByText('Your session has expired. Please log in again.').waitFor()
  await page.getByTestId('password-field').fill('Northside7')
  await press(page, 'Sign in')
  await page.getByTestId('username-field').waitFor({ state: 'detached' })
  assert.match(await hours.inputValue(), /^0?7$/)
})

road('Whoever the server does not sign in again goes on writing, and can sign in by hand', async (there) => {
  const { control, page } = there
  await signInRemembered(page, 'maya.thornton', 'PIN')
  // Set after the first sign-in has succeeded and without `times`, so every attempt at renewal
  // fails until the fault is lifted below.
  await control('fault', { operation: 'user/loginUser', status: 503 })
  const hours = await writeWhileSessionEnds(there)
  await press(page, 'Not signed in to the server. Sign in')
  await page.getByTestId('field-error').getByText('Your session has expired. Please log in again.').waitFor()
  await control('fault', { operation: 'user/loginUser', times: 0 })
  await press(page, 'Continue as maya.thornton')
  await enterPin(page, PIN)
  // The sign-in has to close before the form is read, since the point is that the form was kept
  // underneath it.
  await page.getByTestId('pin1').waitFor({ state: 'detached' })
  assert.match(await hours.inputValue(), /^0?7$/)
})

road('A wrong password says so, and the next one counts', async ({ page }) => {
  // The address is typed in capitals on purpose: the server's answer about the password shows that
  // the site was found all the same.
  await fillSignIn(page, { password: 'Southside7', site: 'DEMO.EXAMPLE.COM/NORTHSIDE', username: 'maya.thornton' })
  await page.getByText('The username or password you have entered is invalid.').waitFor()
  // Combining the field with `:focus` waits until the cursor has been put back there, so the next
  // password can be typed without a tap.
  await page.getByTestId('password-field').and(page.locator(':focus')).waitFor()
  await page.getByTestId('password-field').fill('Northside7')
  await page.getByTestId('password-field').press('Enter')
  await atHome(page)
})
