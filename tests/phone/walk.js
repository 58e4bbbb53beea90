const assert = require('node:assert/strict')
const { after, test } = require('node:test')

const { compile, readBundle } = require('./bundles')
const { Person } = require('./Person')
const { Phone } = require('./Phone')

/*
 * An athlete and a coach use the bundle of each phone, on the demonstration site. The journeys do far more, but in a
 * browser, which has what phones lack.
 */
const PEOPLE = {
  athlete: {
    username: 'maya.thornton',
    /** By the tab's name, what it shows. */
    tabs: { Activity: 'Recent Activity', Dashboards: 'My Season', Settings: 'Security', Home: 'Favorite Event Forms' },
  },
  coach: {
    username: 'martin.osei',
    tabs: { Dashboards: 'My Season', Reports: 'Who is sore this week?', Settings: 'Kiosk', Home: 'Current Group' },
  },
}

async function signIn(person, username) {
  await person.type('url-field', 'demo.example.com/northside')
  await person.type('username-field', username)
  await person.type('password-field', 'Northside7')
  await person.press('Remember me')
  await person.press('I agree and consent to the Terms & Conditions.')
  await person.press('submit-button')
  await person.answer('PIN')
  await person.see('Setup your PIN')
  await enterPin(person)
  await person.see('Confirm your PIN')
  await enterPin(person)
}

const PIN = { pin1: '2', pin2: '5', pin3: '8', pin4: '0' }

async function enterPin(person) {
  for (const [box, digit] of Object.entries(PIN)) await person.type(box, digit)
}

async function fillInForm(person) {
  await person.press('Strength Session')
  await person.press('form.table-cell.Exercise')
  await person.press('Select an option')
  await person.pressTwice('Back squat', 'form.table-cell.Sets')
  await person.press('form.table-cell.Sets')
  await person.type('form.text-field.Sets', '3')
  await person.type('form.text-field.Reps', '10')
  await person.type('form.text-field.Weight (kg)', '60.5')
  // What is calculated shows while the table is still open.
  await person.see('1815')
  await person.pressAway('Close')
  await person.press('Back')
  await person.press('submit-button')
  await person.see('Saved!')
}

const site = import('../../site/server.ts').then(({ createServer }) => createServer())
after(async () => (await site).close())

async function send(url, { body, headers, method }) {
  const { address } = await site
  const reply = await fetch(url.replace('https://', `${address}/hosts/`), { body: body || null, headers, method })
  return { headers: Object.fromEntries(reply.headers), status: reply.status, text: await reply.text() }
}

/** As a keystore does now and then, and an iPhone's before it is unlocked for the first time. Gives what ends it. */
function failKeystore({ secrets }) {
  secrets.get = () => {
    throw new Error('The keystore is busy')
  }
  return () => delete secrets.get
}

/** What the site got with the last entry. */
async function savedRow() {
  const { address } = await site
  const requests = await (await fetch(`${address}/control/requests`)).json()
  return requests.findLast(({ path }) => path.endsWith('/event/saveIEvent'))?.body.event.value.rows[0]
}

for (const platform of ['android', 'ios']) {
  const bundle = compile(readBundle(process.argv[2], platform))
  for (const [role, { username, tabs }] of Object.entries(PEOPLE)) {
    test(`${role} on ${platform}: every tab opens, a form with a table and its sum is saved, and the PIN leads back in, once the phone reads its keys`, async () => {
      const phone = new Phone(platform, { send })
      phone.start(bundle)
      const person = new Person(phone)
      await signIn(person, username)
      for (const [tab, content] of Object.entries(tabs)) {
        await person.press(tab)
        await person.see(content)
      }
      await person.press('Add Data')
      if (role === 'coach') {
        await person.press('Maya Thornton')
        await person.press('Enter data for (1) selected')
      }
      await fillInForm(person)
      assert.equal(Number((await savedRow())['Total Volume']), 1815)
      assert.deepEqual(phone.warnings, [])
      // Only a new script knows the new time zone.
      phone.flyTo('Asia/Tokyo')
      await person.waitFor('new start', () => phone.restarts === 1)
      phone.switchOff()

      const endFailure = failKeystore(phone.storage)
      const restarted = new Phone(platform, { send, storage: phone.storage })
      restarted.start(bundle)
      const same = new Person(restarted)
      await same.press(`Continue as ${username}`)
      await same.see('Enter your PIN')
      await enterPin(same)
      await same.see('Try again')
      endFailure()
      await same.press('Try again')
      await same.see(tabs.Home)
      restarted.switchOff()
    })
  }
}
