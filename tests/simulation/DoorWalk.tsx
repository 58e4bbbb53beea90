/*
 * Walks random people through the sign-in of the whole rendered app, with doubles for network,
 * storage, links and push, and watches for states that must not occur. `live` prepares the stores,
 * starts the app and then repeats one step: `act` does something, `findFaults` looks, `pass` moves
 * the clock, `findFaults` looks again. `Watch` copies the app's session and kiosk state into
 * fields that both read. `findFaults` compares them with what it saw last, while `isLeaving` and
 * `guests`, set by the actions, tell it which changes are expected. The first step with a fault is
 * the last one.
 */
import { StackActions } from '@react-navigation/native'
import { act, fireEvent, render, screen, within } from '@testing-library/react-native'
import { useEffect } from 'react'

import { Holders } from '@/app/holders'
import { KelvoraNav } from '@/app/KelvoraNav'
import { kelvoraAPI } from '@/api'
import { useKioskMode } from '@/kiosk'
import { navigationRef } from '@/navigation'
import { storedCookies } from '@/platform/cookies/double'
import { storedCredentials } from '@/platform/credentials/double'
import { openDialogs, pressDialogButton } from '@/platform/dialogs/double'
import { answerRequests, HttpFailure } from '@/platform/http/double'
import { storedTexts } from '@/platform/key-value/double'
import { receiveLink } from '@/platform/links/double'
import { loseConnection, regainConnection } from '@/platform/network/double'
import { push, pushState } from '@/platform/push/double'
import { useAuth, useUser } from '@/session'
import { AuthScreens } from '@/session/screens'
import { DEFAULT_ACCOUNT_SETTINGS } from '@/settings/defaults'
import { accountStorage, defaultStorage } from '@/storage'

import { Chance } from '../../site/data/chance'
import { DoorSite, loginOf, passwordOf, pause, type Person } from './DoorSite'

const STEPS = 40
const SITE = 'demo.example.com/northside'

const PEOPLE: readonly Person[] = [
  { id: 11, username: 'maya', pin: '1111' },
  { id: 12, username: 'liam', pin: '2222' },
  { id: 13, username: 'martin', pin: '3333' },
]

const KIOSK_ID = 5
const COACH = PEOPLE[2]!

/** The coach has handed the device to the team, and gone. */
function makeKiosk() {
  // Three places have to agree on the kiosk: the account list, the settings under its ID and the
  // credentials. The last keep the PIN as JSON in the username, `{"pinCode":"3333",...}`, and
  // `isKioskWhole` searches that text.
  const url = `https://${SITE}`
  const { pin: pinCode, username } = COACH
  const account = { active: true, id: KIOSK_ID, pinEnabled: true, type: 'pinLogin', url, username } as const
  defaultStorage.set('accounts', [account])
  const settings = { ...DEFAULT_ACCOUNT_SETTINGS, kioskMode: true, offlineUser: loginOf(COACH) }
  accountStorage(KIOSK_ID).set('settings', settings)
  const fields = JSON.stringify({ pinCode, url, username })
  storedCredentials.set(`kelvora:${KIOSK_ID}`, { secret: passwordOf(COACH), username: fields })
}

const stateOf = ({ props }: { props: Record<string, unknown> }): { checked?: boolean; disabled?: boolean } =>
  Object(props['accessibilityState'])

/** Somebody has come by a link alone, and a PIN guards it: the server takes it no second time, and asks for a password. */
const hasUsedLink = () =>
  Array.from(storedCredentials.values()).some(({ secret, username }) => username.includes(`"linkToken":"${secret}"`))

/** Read by somebody whose link the server hasn't refused. */
const UNUSED_LINK = /^Invalid or expired login link/

/** Read by somebody whose PIN was right. */
const NO_SERVER = /^(The server did not respond|Oops! The request timed out)/

const openAccounts = () => navigationRef.navigate('SwitchAccount')

/** With all that its coach leaves it by. */
const isKioskWhole = () =>
  accountStorage(KIOSK_ID).get('settings')?.kioskMode === true &&
  defaultStorage.get('accounts')?.find(({ id }) => id === KIOSK_ID)?.pinEnabled === true &&
  storedCredentials.get(`kelvora:${KIOSK_ID}`)?.username.includes(`"pinCode":"${COACH.pin}"`) === true

/**
 * Several people, one after the other, at the sign-in of one device: quick fingers, links, restarts, a former app that
 * hands a kiosk over, and servers that are slow, silent or down. Each of them knows their own password and PIN alone, so
 * nobody may ever see another one's account, and whoever is at work stays until they leave. Every other device is a kiosk,
 * where all of them see what its coach has opened, and nobody else gets any further.
 */
export class DoorWalk {
  readonly diary: string[] = []
  private readonly faults: string[] = []
  private readonly chance: Chance
  private readonly site: DoorSite
  private person = PEOPLE[0]!
  /** Have tapped links of their own while somebody else is at work. */
  private guests: readonly Person[] = []
  private isOnline = true
  private auth: Pick<ReturnType<typeof useAuth>, 'isSignedIn' | 'requireSignIn'> | null = null
  private user: Pick<ReturnType<typeof useUser>, 'user'> | null = null
  private kiosk: Pick<ReturnType<typeof useKioskMode>, 'isKiosk' | 'secureNavigation'> | null = null
  /** What was seen last. */
  private before = { isAtWork: false, isIn: false, isKiosk: false }
  private wasKioskWhole = false
  /** Whoever is at work has done something since by which they leave. */
  private isLeaving = false
  private readonly beginsAsKiosk: boolean

  constructor(seed: number) {
    this.chance = new Chance(seed)
    this.site = new DoorSite(this.chance, PEOPLE)
    // Seed 4 begins with a kiosk, seed 7 without one.
    this.beginsAsKiosk = seed % 2 === 0
  }

  /** Gives what went wrong. */
  async live(): Promise<string[]> {
    // The doubles outlive a walk. They have to be emptied before `makeKiosk`, whose credentials
    // would go too.
    for (const stored of [storedCookies, storedCredentials, storedTexts]) stored.clear()
    openDialogs.length = 0
    answerRequests((request) => {
      // Asked when a request sets out: one that is already waiting at the site still gets its
      // answer after the connection is lost.
      if (!this.isOnline) throw new HttpFailure('No connection', undefined, 'unknownHost')
      return this.site.answer(request)
    })
    jest.spyOn(push, 'token').mockImplementation(async () => {
      await pause(this.chance.pick([0, 0, 4000, 9000]))
      return pushState.token
    })
    kelvoraAPI.reset()
    if (this.beginsAsKiosk) makeKiosk()
    await this.start()
    // The same array as the field, so what `leaveApp` adds to it ends the loop too.
    const { faults } = this
    for (let step = 0; step < STEPS && faults.length === 0; step++) {
      await this.act()
      faults.push(...this.findFaults())
      await this.pass(this.chance.pick([0, 0, 50, 1000, 6000, 16_000]))
      faults.push(...this.findFaults())
    }
    await screen.unmount()
    // The network double has to be online again for whoever uses it next, as `isOnline` of a new
    // walk begins as true.
    if (!this.isOnline) await act(() => regainConnection())
    return faults
  }

  private async start() {
    kelvoraAPI.setAppId('com.example.qpx')
    const Watch = () => {
      const [auth, kiosk, user] = [useAuth(), useKioskMode(), useUser()]
      // `void` keeps the effect from returning an object, which React would take for a clean-up
      // function.
      useEffect(() => void Object.assign(this, { auth, kiosk, user }), [auth, kiosk, user])
      return null
    }
    await render(
      <Holders>
        <KelvoraNav />
        <Watch />
      </Holders>,
    )
    await this.pass(100)
  }

  private pass(time: number) {
    // Time is the fake clock's, and `act` lets React finish what the timers set off. An answer
    // that takes 60 seconds needs four passes of 16 seconds.
    return act(() => jest.advanceTimersByTimeAsync(time))
  }

  private get front() {
    const state = navigationRef.getRootState()
    return state?.routes[state.index]?.name ?? ''
  }

  /**
   * Compares the app with the last look and then replaces `before` and `wasKioskWhole`, so a
   * change is judged once, by the first look that sees it.
   */
  private findFaults() {
    const faults: string[] = []
    const { before, front } = this
    const username = this.user?.user?.username
    const isIn = this.auth?.isSignedIn ?? false
    const isAtWork = isIn && !(front in AuthScreens)
    const isKiosk = this.kiosk?.isKiosk ?? false
    const guest = this.guests.find((person) => person.username === username)
    // This has to come before the checks: when maya is at work, liam's link is tapped and his
    // account opens, liam is the one at the device from here on, and seeing his account is right.
    if (guest) {
      this.person = guest
      // The link of another one may still wait for an answer.
      this.guests = this.guests.filter((other) => other !== guest)
    }
    const { person } = this
    const isTheirs = username === person.username
    if (!(front in AuthScreens) && !isTheirs && !this.isAtKiosk) {
      faults.push(`${person.username} sees ${front} of ${username ?? 'nobody'}`)
    }
    if (isIn && !before.isIn && !isTheirs) faults.push(`${person.username} has opened the account of ${username}`)
    // Losing the session is no fault after an action that may end it, or when some stored
    // credentials rest on a used link.
    if (before.isAtWork && !isIn && !this.isLeaving && !hasUsedLink()) faults.push(`${person.username} is thrown out`)
    if (before.isAtWork && isAtWork && isKiosk && !before.isKiosk) {
      faults.push('The device turns into a kiosk by itself')
    }
    if (isAtWork && !isKiosk && Object(navigationRef.getCurrentRoute()?.params).migratedFrom === 'kiosk') {
      faults.push('What is no kiosk is said to be one')
    }
    if (
      [...screen.queryAllByText(UNUSED_LINK), ...openDialogs.filter(({ title }) => UNUSED_LINK.test(title))].length > 0
    ) {
      faults.push('A link that the server has taken lets nobody in')
    }
    // With the login kept in the account's settings, a right PIN has to do without the server.
    const opened = defaultStorage.get('accounts')?.find(({ active }) => active)
    const isKept = opened && accountStorage(opened.id).get('settings')?.offlineUser
    if (front === 'PIN' && isKept && screen.queryAllByText(NO_SERVER).length > 0) {
      faults.push('A server that is down keeps somebody out whom the device knows')
    }
    // Whoever has gone back to work wants no link any more.
    if (isAtWork && openDialogs.length === 0) this.guests = []
    this.before = { isAtWork, isIn, isKiosk }
    const isWhole = isKioskWhole()
    // Losing any of the three parts counts, be it the mode, the PIN switch or the PIN itself. The
    // coach alone may do that.
    if (this.wasKioskWhole && !isWhole && person !== COACH) faults.push(`${person.username} ends the kiosk`)
    this.wasKioskWhole = isWhole
    for (const account of defaultStorage.get('accounts') ?? []) {
      const owner = accountStorage(account.id).get('settings')?.offlineUser?.user.username
      if (owner && owner !== account.username) faults.push(`${owner} stands in the account of ${account.username}`)
    }
    return faults
  }

  private note(text: string) {
    this.diary.push(`${this.person.username} (${this.front}): ${text}`)
  }

  private async act() {
    const dialog = openDialogs.at(-1)
    // Any answer to a dialog may end the session. Without a dialog the flag falls back to false,
    // and the actions that lead out set it again; it holds through both looks of this step.
    this.isLeaving = dialog !== undefined
    if (dialog) {
      // Six times in ten the choice is among the buttons that aren't for cancelling, otherwise
      // among all of them, as it is when a dialog has nothing else than those.
      const onward = dialog.buttons.filter(({ style }) => style !== 'cancel')
      const { text } = this.chance.pick(onward.length > 0 && this.chance.happens(0.6) ? onward : dialog.buttons)
      this.note(`answers "${text}" to "${dialog.title}"`)
      await act(() => pressDialogButton(text))
      return
    }
    // Changes who stands there and doesn't use up the step: what follows is done by the newcomer.
    if (this.front === 'LastLogin' || this.front === 'Login' || this.isAtKiosk) await this.comeAndGo()
    const wayBack = this.shown?.queryByText('Go back')
    if (wayBack && this.chance.happens(0.7)) return this.press(wayBack, 'Go back')
    if (this.front === 'Migration' && this.chance.happens(0.7)) return this.waitLong()
    if (this.chance.happens(0.04)) return this.restart()
    // Trouble begins seldom and ends soon: offline, a change comes with a chance of 0.4 instead of
    // 0.05, and the line below ends an outage with 0.25 but begins one with 0.04.
    if (this.chance.happens(this.isOnline ? 0.05 : 0.4)) return this.changeConnection()
    if (this.chance.happens(this.site.outage ? 0.25 : 0.04)) return this.changeOutage()
    if (this.chance.happens(this.auth?.isSignedIn || this.person === COACH ? 0.3 : 0.08)) return this.followLink()
    if (this.front === 'Login') return this.fillSignIn()
    if (this.front === 'PIN') return this.enterPin()
    if (!(this.front in AuthScreens)) return this.chance.happens(0.6) ? this.note('works on') : this.leaveApp()
    return this.pressSomething()
  }

  /**
   * Somebody else comes to the device, but not while the one before waits for an answer, or for the connection that their
   * password needs: it stays in the form for a minute.
   */
  private async comeAndGo() {
    const hasTyped = screen.queryAllByTestId('password-field').some(({ props }) => props['value'])
    const isBusy = hasTyped || screen.queryAllByText('Logging in...').length > 0
    // A kiosk's session isn't anybody's work, so people may take turns there.
    const isAtWork = this.auth?.isSignedIn && !this.kiosk?.isKiosk
    if (isBusy || isAtWork || this.chance.happens(0.7)) return
    this.person = this.chance.pick(PEOPLE)
    // A link tapped before no longer excuses anything: if it opens an account now that isn't the
    // newcomer's, that is a fault.
    this.guests = []
    this.note('comes')
  }

  /** Until there is a way back. */
  private waitLong() {
    this.note('waits')
    return this.pass(16_000)
  }

  private async restart() {
    this.note('opens the app anew')
    this.isLeaving = true
    await screen.unmount()
    kelvoraAPI.reset()
    await this.start()
  }

  private async changeConnection() {
    // Set before the app hears of it, since the requests it then sends look at this.
    this.isOnline = !this.isOnline
    this.note(this.isOnline ? 'has a connection again' : 'loses the connection')
    await act(() => (this.isOnline ? regainConnection() : loseConnection()))
    // A mail that has just arrived, while the session is still on its way.
    if (this.isOnline && this.chance.happens(0.4)) await this.followLink()
  }

  private changeOutage() {
    if (this.site.outage) this.site.endOutage()
    else this.site.beginOutage()
    this.note(`finds the server ${this.site.outage ?? 'up again'}`)
  }

  private async followLink() {
    const isAtWork = this.auth?.isSignedIn && !this.kiosk?.isKiosk
    const tapper = isAtWork ? this.chance.pick(PEOPLE) : this.person
    const kind = this.chance.pick(['sign-in', 'form', ...(this.person === COACH ? ['kiosk', 'kiosk'] : [])])
    if (isAtWork && kind === 'sign-in') this.guests = [...this.guests, tapper]
    const isTwice = this.chance.happens(0.3)
    this.note(`taps a ${kind} link of ${tapper.username}${isTwice ? ' twice' : ''}`)
    // Another account's form leads to its sign-in.
    if (kind === 'form') this.isLeaving = true
    // Built once and sent twice if need be: the second tap brings the same token, which the site
    // takes once.
    const link = `kelvora://${this.writeLink(kind, tapper)}`
    await act(() => receiveLink(link))
    if (!isTwice) return
    await this.pass(this.chance.pick([0, 100, 1000]))
    await act(() => receiveLink(link))
  }

  private writeLink(kind: string, tapper: Person) {
    const url = `https://${SITE}`
    if (kind === 'form') return `open?user=${tapper.username}&site=${url}&module=form&id=1`
    if (kind === 'sign-in') {
      return `login?server=demo.example.com&site=northside&token=${this.site.inviteByLink(tapper)}`
    }
    // The payload names the coach and has no password, whoever taps. Encoding keeps the JSON's
    // quotes and the address inside one query parameter.
    const payload = { URL: url, rememberMe: true, settings: {}, username: COACH.username }
    return `open?migration=${encodeURIComponent(JSON.stringify(payload))}`
  }

  /** Before what the whole team may use. */
  private get isAtKiosk() {
    // Both are needed: another screen of a kiosk is judged like anybody's account.
    return this.front === 'Tabs' && this.kiosk?.isKiosk === true
  }

  /** The screen in front: the others keep theirs behind it. */
  private get shown() {
    const frames = screen.queryAllByTestId(this.front)
    // Screens are found by their route's name as test ID. Of several with one name, the last is
    // taken to be in front; without any, the getter gives undefined.
    const frame = frames.at(-1)
    return frame && within(frame)
  }

  private async pressSomething() {
    const { shown } = this
    const all = shown ? [...shown.queryAllByRole('button'), ...shown.queryAllByText(/with password$/)] : []
    const buttons = all.filter((button) => !stateOf(button).disabled)
    if (buttons.length === 0) return
    const button = this.chance.pick(buttons)
    const { accessibilityLabel, 'aria-label': label = accessibilityLabel } = button.props
    const text = within(button).queryAllByText(/./)[0] ?? button
    await this.press(button, String(label ?? text.props['children']))
  }

  private async press(button: Parameters<typeof fireEvent.press>[0], name: string) {
    const isTwice = this.chance.happens(0.25)
    this.note(`presses "${name}"${isTwice ? ' twice' : ''}`)
    // Both presses are sent without waiting in between, as quick fingers do, so the second may
    // still meet the screen of the first.
    await act(async () => {
      void fireEvent.press(button)
      if (isTwice) void fireEvent.press(button)
    })
  }

  private async fillSignIn() {
    const fields = this.shown
    const submit = fields?.queryByTestId('submit-button')
    if (!fields || !submit || this.chance.happens(0.3)) return this.pressSomething()
    const address = fields.queryByTestId('url-field')
    if (address) await fireEvent.changeText(address, SITE)
    await fireEvent.changeText(fields.getByTestId('username-field'), this.person.username)
    await fireEvent.changeText(fields.getByTestId('password-field'), passwordOf(this.person))
    // Taken by position: the first box is for remembering, the second for the terms. The first is
    // pressed if it differs from a fresh draw, the second if it isn't ticked yet.
    const [remember, terms] = fields.queryAllByRole('checkbox')
    if (remember && stateOf(remember).checked !== this.chance.happens(0.6)) await fireEvent.press(remember)
    if (terms && !stateOf(terms).checked) await fireEvent.press(terms)
    return this.press(fields.getByTestId('submit-button'), 'Sign in')
  }

  private async enterPin() {
    const box = this.shown?.queryByTestId('pin1')
    const isTheirs = defaultStorage
      .get('accounts')
      ?.some(({ active, username }) => active && username === this.person.username)
    // Whoever finds another's account open tries their own PIN four times in ten, which must not
    // let them in.
    if (!box || this.chance.happens(isTheirs ? 0.15 : 0.6)) return this.pressSomething()
    this.note('enters their PIN')
    return fireEvent.changeText(box, this.person.pin)
  }

  /** The way out that everybody finds, or the session ends under them. */
  private async leaveApp() {
    // Set before either way out; otherwise the next look would call it being thrown out.
    this.isLeaving = true
    if (this.chance.happens(0.5)) {
      this.note('has to sign in again')
      await act(async () => navigationRef.dispatch(StackActions.push(await this.auth!.requireSignIn())))
      return
    }
    await act(async () => this.kiosk!.secureNavigation(navigationRef, openAccounts))
    const button = screen.queryAllByText('Sign out').at(-1)
    if (!button) return
    await this.press(button, 'Sign out')
    // An open dialog may still be asking something, and the next step answers it. Without one, the
    // session has to be over by now.
    if (this.auth?.isSignedIn && openDialogs.length === 0) this.faults.push('What was signed out can still be used')
  }
}
