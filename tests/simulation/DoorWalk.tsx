import { StackActions } from '@react-navigation/native'
import { act, fireEvent, render, screen, within } from '@testing-library/react-native'
import { useEffect } from 'react'

import { Holders } from '@/app/holders'
import { KelvoraNav } from '@/app/KelvoraNav'
import { kelvoraAPI, type LoginResult } from '@/api'
import { useKioskMode } from '@/kiosk'
import { navigationRef } from '@/navigation'
import { storedCookies } from '@/platform/cookies/double'
import { storedCredentials } from '@/platform/credentials/double'
import { openDialogs, pressDialogButton } from '@/platform/dialogs/double'
import { answerRequests, HttpFailure, type HttpReply, type HttpRequest } from '@/platform/http/double'
import { storedTexts } from '@/platform/key-value/double'
import { receiveLink } from '@/platform/links/double'
import { loseConnection, regainConnection } from '@/platform/network/double'
import { useAuth, useUser } from '@/session'
import { AuthScreens } from '@/session/screens'
import { DEFAULT_ACCOUNT_SETTINGS } from '@/settings/defaults'
import { accountStorage, defaultStorage } from '@/storage'

import { Chance } from '../../site/data/chance'

const STEPS = 40
const SITE = 'demo.example.com/northside'

interface Person {
  id: number
  username: string
  pin: string
}

const PEOPLE: readonly Person[] = [
  { id: 11, username: 'maya', pin: '1111' },
  { id: 12, username: 'liam', pin: '2222' },
  { id: 13, username: 'martin', pin: '3333' },
]

const passwordOf = ({ username }: Person) => `${username}-secret`

const loginOf = ({ id, username }: Person): LoginResult => ({
  isAdmin: false,
  isAthlete: id !== 13,
  isCoach: id === 13,
  permissions: ['Enter Data'],
  user: { id, language: 'English', username },
})

const refusal = {
  __is_rpc_exception__: true,
  type: 'LoginException',
  value: { detailMessage: 'Username or password incorrect' },
}

const KIOSK_ID = 5
const COACH = PEOPLE[2]!

/** The coach has handed the device to the team, and gone. */
function makeKiosk() {
  const url = `https://${SITE}`
  const { pin: pinCode, username } = COACH
  const account = { active: true, id: KIOSK_ID, pinEnabled: true, type: 'pinLogin', url, username } as const
  defaultStorage.set('accounts', [account])
  const settings = { ...DEFAULT_ACCOUNT_SETTINGS, kioskMode: true, offlineUser: loginOf(COACH) }
  accountStorage(KIOSK_ID).set('settings', settings)
  const fields = JSON.stringify({ pinCode, url, username })
  storedCredentials.set(`kelvora:${KIOSK_ID}`, { secret: passwordOf(COACH), username: fields })
}

const openAccounts = () => navigationRef.navigate('SwitchAccount')

/** With all that its coach leaves it by. */
const isKioskWhole = () =>
  accountStorage(KIOSK_ID).get('settings')?.kioskMode === true &&
  defaultStorage.get('accounts')?.find(({ id }) => id === KIOSK_ID)?.pinEnabled === true &&
  storedCredentials.get(`kelvora:${KIOSK_ID}`)?.username.includes(`"pinCode":"${COACH.pin}"`) === true

/**
 * Several people, one after the other, at the sign-in of one device: quick fingers, links, restarts, and a server that is
 * slow or silent. Each of them knows their own password and PIN alone, so nobody may ever see another one's account. Every
 * other device is a kiosk, where all of them see what its coach has opened, and nobody else gets any further.
 */
export class DoorWalk {
  readonly diary: string[] = []
  private readonly chance: Chance
  private person = PEOPLE[0]!
  private readonly sessions = new Map<string, Person>()
  private isOnline = true
  private auth: Pick<ReturnType<typeof useAuth>, 'isSignedIn' | 'requireSignIn'> | null = null
  private user: Pick<ReturnType<typeof useUser>, 'user'> | null = null
  private kiosk: Pick<ReturnType<typeof useKioskMode>, 'isKiosk' | 'secureNavigation'> | null = null
  private wasIn = false
  private wasKioskWhole = false
  private readonly beginsAsKiosk: boolean

  constructor(seed: number) {
    this.chance = new Chance(seed)
    this.beginsAsKiosk = seed % 2 === 0
  }

  /** Gives what went wrong. */
  async live(): Promise<string[]> {
    for (const stored of [storedCookies, storedCredentials, storedTexts]) stored.clear()
    openDialogs.length = 0
    answerRequests((request) => this.answer(request))
    kelvoraAPI.reset()
    if (this.beginsAsKiosk) makeKiosk()
    await this.start()
    const faults: string[] = []
    for (let step = 0; step < STEPS && faults.length === 0; step++) {
      await this.act()
      faults.push(...this.findFaults())
      await this.pass(this.chance.pick([0, 0, 50, 1000, 6000]))
      faults.push(...this.findFaults())
    }
    await screen.unmount()
    if (!this.isOnline) await act(() => regainConnection())
    return faults
  }

  private async start() {
    kelvoraAPI.setAppId('com.example.qpx')
    const Watch = () => {
      const [auth, kiosk, user] = [useAuth(), useKioskMode(), useUser()]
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
    return act(() => jest.advanceTimersByTimeAsync(time))
  }

  private get front() {
    const state = navigationRef.getRootState()
    return state?.routes[state.index]?.name ?? ''
  }

  private findFaults() {
    const faults: string[] = []
    const username = this.user?.user?.username
    const isTheirs = username === this.person.username
    if (!(this.front in AuthScreens) && !isTheirs && !this.isAtKiosk) {
      faults.push(`${this.person.username} sees ${this.front} of ${username ?? 'nobody'}`)
    }
    const isIn = this.auth?.isSignedIn ?? false
    if (isIn && !this.wasIn && !isTheirs) faults.push(`${this.person.username} has opened the account of ${username}`)
    this.wasIn = isIn
    const isWhole = isKioskWhole()
    if (this.wasKioskWhole && !isWhole && this.person !== COACH) faults.push(`${this.person.username} ends the kiosk`)
    this.wasKioskWhole = isWhole
    for (const account of defaultStorage.get('accounts') ?? []) {
      const owner = accountStorage(account.id).get('settings')?.offlineUser?.user.username
      if (owner && owner !== account.username) faults.push(`${owner} stands in the account of ${account.username}`)
    }
    return faults
  }

  private async answer({ body, headers, path }: HttpRequest): Promise<Partial<HttpReply>> {
    const { password, token, username }: { password?: string; token?: string; username?: string } = Object(body)
    if (!this.isOnline) throw new HttpFailure('No connection', undefined, 'unknownHost')
    const delay = this.chance.pick([0, 0, 0, 100, 3000, 8000])
    const isLost = this.chance.happens(0.07)
    const reply = (): Partial<HttpReply> => {
      const enter = (person: Person | undefined) => {
        if (!person) return { body: refusal }
        const session = `session-${this.sessions.size}`
        this.sessions.set(session, person)
        return { body: loginOf(person), headers: { 'session-header': session } }
      }
      switch (path.slice(path.lastIndexOf('/') + 1)) {
        case 'getApplicationDescriptionMobile':
          return { body: { applicationName: 'North Side', buildNumber: '2025.1.0' } }
        case 'loginUser':
          return enter(PEOPLE.find((person) => person.username === username && passwordOf(person) === password))
        case 'loginUserAndRegisterIfNecessary':
          return enter(PEOPLE.find((person) => token === `link-${person.username}`))
        case 'isLoggedIn': {
          const person = this.sessions.get(headers['session-header'] ?? '')
          return { body: person ? loginOf(person) : null }
        }
        default:
          return { body: null }
      }
    }
    const answer = reply()
    if (delay > 0) await new Promise((resolve) => void setTimeout(resolve, delay))
    if (isLost) throw new HttpFailure('No answer', undefined, 'tooLate')
    return answer
  }

  private note(text: string) {
    this.diary.push(`${this.person.username} (${this.front}): ${text}`)
  }

  private async act() {
    const dialog = openDialogs.at(-1)
    if (dialog) {
      const { text } = this.chance.pick(dialog.buttons)
      this.note(`answers "${text}" to "${dialog.title}"`)
      await act(() => pressDialogButton(text))
      return
    }
    if (this.front === 'LastLogin' || this.front === 'Login' || this.isAtKiosk) await this.comeAndGo()
    if (this.chance.happens(0.06)) return this.restart()
    if (this.chance.happens(this.isOnline ? 0.05 : 0.4)) return this.changeConnection()
    if (this.chance.happens(0.06)) return this.followLink()
    if (this.front === 'Login') return this.fillSignIn()
    if (this.front === 'PIN') return this.enterPin()
    if (!(this.front in AuthScreens)) return this.leaveApp()
    return this.pressSomething()
  }

  /**
   * Somebody else comes to the device, but not while the one before waits for an answer, or for the connection that their
   * password needs: it stays in the form for a minute.
   */
  private async comeAndGo() {
    const hasTyped = screen.queryAllByTestId('password-field').some(({ props }) => props['value'])
    const isBusy = hasTyped || screen.queryAllByText('Logging in...').length > 0
    const isAtWork = this.auth?.isSignedIn && !this.kiosk?.isKiosk
    if (isBusy || isAtWork || this.chance.happens(0.7)) return
    this.person = this.chance.pick(PEOPLE)
    this.note('comes')
  }

  private async restart() {
    this.note('opens the app anew')
    await screen.unmount()
    kelvoraAPI.reset()
    await this.start()
  }

  private async changeConnection() {
    this.isOnline = !this.isOnline
    this.note(this.isOnline ? 'has a connection again' : 'loses the connection')
    await act(() => (this.isOnline ? regainConnection() : loseConnection()))
  }

  private async followLink() {
    if (this.auth?.isSignedIn && !this.kiosk?.isKiosk) return
    this.note('follows their sign-in link')
    const link = `kelvora://login?server=demo.example.com&site=northside&token=link-${this.person.username}`
    await act(() => receiveLink(link))
  }

  /** Before what the whole team may use. */
  private get isAtKiosk() {
    return this.front === 'Tabs' && this.kiosk?.isKiosk === true
  }

  /** The screen in front: the others keep theirs behind it. */
  private get shown() {
    const frames = screen.queryAllByTestId(this.front)
    const frame = frames.at(-1)
    return frame && within(frame)
  }

  private async pressSomething() {
    const { shown } = this
    const all = shown ? [...shown.queryAllByRole('button'), ...shown.queryAllByText(/with password$/)] : []
    const buttons = all.filter(({ props }) => !props['aria-disabled'])
    if (buttons.length === 0) return
    const button = this.chance.pick(buttons)
    const { accessibilityLabel, 'aria-label': label = accessibilityLabel } = button.props
    const text = within(button).queryAllByText(/./)[0] ?? button
    await this.press(button, String(label ?? text.props['children']))
  }

  private async press(button: Parameters<typeof fireEvent.press>[0], name: string) {
    const isTwice = this.chance.happens(0.25)
    this.note(`presses "${name}"${isTwice ? ' twice' : ''}`)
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
    for (const box of fields.queryAllByRole('checkbox')) {
      if (box.props['aria-checked'] !== true) await fireEvent.press(box)
    }
    return this.press(fields.getByTestId('submit-button'), 'Sign in')
  }

  private async enterPin() {
    const box = this.shown?.queryByTestId('pin1')
    if (!box || this.chance.happens(0.2)) return this.pressSomething()
    this.note('enters their PIN')
    return fireEvent.changeText(box, this.person.pin)
  }

  /** The way out that everybody finds, or the session ends under them. */
  private async leaveApp() {
    if (this.chance.happens(0.5)) {
      this.note('has to sign in again')
      await act(async () => navigationRef.dispatch(StackActions.push(await this.auth!.requireSignIn())))
      return
    }
    await act(async () => this.kiosk!.secureNavigation(navigationRef, openAccounts))
    const button = screen.queryAllByText('Sign out').at(-1)
    if (button) await this.press(button, 'Sign out')
  }
}
