/*
 * Plays the sign-in server in memory, with random delays, lost answers and outages. A request
 * enters through `answer`, which draws its fate, lets `reply` act on the last part of the path,
 * and then waits. `reply` works on two maps: links that nobody has used yet, and open sessions,
 * which later requests name in their session header. The people and the source of chance come from
 * the caller.
 */
import type { LoginResult } from '@/api'
import { HttpFailure, type HttpReply, type HttpRequest } from '@/platform/http/double'

import type { Chance } from '../../site/data/chance'

export interface Person {
  id: number
  username: string
  pin: string
}

export const passwordOf = ({ username }: Person) => `${username}-secret`

export const loginOf = ({ id, username }: Person): LoginResult => ({
  isAdmin: false,
  isAthlete: id !== 13,
  isCoach: id === 13,
  permissions: ['Enter Data'],
  user: { id, language: 'English', username },
})

/**
 * A refusal is an ordinary body with this marker, not an HTTP error status.
 */
const refusalOf = (detailMessage: string) => ({
  __is_rpc_exception__: true,
  type: 'LoginException',
  value: { detailMessage },
})

/** How a server is down: what stands before it says so, or nobody answers. */
const OUTAGES = ['refusing', 'silent'] as const

/** Milliseconds. */
const ANSWERS_TAKE = [0, 0, 0, 100, 3000, 8000, 60_000]
/** Nobody becomes a kiosk before they are there. */
const FORMS_TAKE = [0, 3000, 60_000]

export const pause = (time: number) => new Promise((resolve) => void setTimeout(resolve, time))

/**
 * The server behind a door that many people use: slow, losing an answer now and then, and down for a while. It takes each
 * sign-in link once.
 */
export class DoorSite {
  outage: (typeof OUTAGES)[number] | null = null
  private readonly chance: Chance
  private readonly people: readonly Person[]
  private readonly links = new Map<string, Person>()
  private readonly sessions = new Map<string, Person>()

  constructor(chance: Chance, people: readonly Person[]) {
    this.chance = chance
    this.people = people
  }

  beginOutage() {
    this.outage = this.chance.pick(OUTAGES)
  }

  endOutage() {
    this.outage = null
  }

  /** As it stands in an e-mail to this person. */
  inviteByLink(person: Person) {
    // The count falls when a link is used and may come again, so the random number helps to tell
    // tokens apart: `link-0-4821`, say.
    const token = `link-${this.links.size}-${this.chance.between(1000, 9999)}`
    this.links.set(token, person)
    return token
  }

  async answer(request: HttpRequest): Promise<Partial<HttpReply>> {
    const delay = this.chance.pick(request.path.endsWith('/EVENT') ? FORMS_TAKE : ANSWERS_TAKE)
    const isLost = this.chance.happens(0.07)
    // Refused at once: no delay, and neither links nor sessions change.
    if (this.outage === 'refusing') return { body: 'The site is down', status: 503 }
    // The reply is made before the wait and the loss. A sign-in link whose answer gets lost is
    // therefore used up all the same, and a second try with it is told that the token is invalid.
    // In a silent outage `reply` isn't called, and the link stays good.
    const answer = this.outage === 'silent' ? null : this.reply(request)
    if (delay > 0) await pause(delay)
    if (!answer || isLost) throw new HttpFailure('No answer', undefined, 'tooLate')
    return answer
  }

  private reply({ body, headers, path }: HttpRequest): Partial<HttpReply> {
    // `Object` makes an empty object of a missing body, so that taking it apart can't throw.
    const { password, token = '', username }: { password?: string; token?: string; username?: string } = Object(body)
    const session = headers['session-header'] ?? ''
    switch (path.slice(path.lastIndexOf('/') + 1)) {
      case 'getApplicationDescriptionMobile':
        return { body: { applicationName: 'North Side', buildNumber: '2025.1.0' } }
      case 'loginUser':
        return this.enter(
          this.people.find((person) => person.username === username && passwordOf(person) === password),
          'Username or password incorrect',
        )
      case 'loginUserAndRegisterIfNecessary': {
        const invited = this.links.get(token)
        this.links.delete(token)
        return this.enter(invited, 'Magic Link token is invalid')
      }
      case 'isLoggedIn':
      case 'loggedInUser': {
        const person = this.sessions.get(session)
        // An unknown or ended session gets null, not a refusal.
        return { body: person ? loginOf(person) : null }
      }
      case 'logout':
        this.sessions.delete(session)
        return { body: null }
      case 'EVENT':
        return { body: [1, 2].map((id) => ({ id, name: `Form ${id}` })) }
      default:
        return { body: null }
    }
  }

  private enter(person: Person | undefined, refusal: string): Partial<HttpReply> {
    if (!person) return { body: refusalOf(refusal) }
    const session = `session-${this.sessions.size}-${this.chance.between(1000, 9999)}`
    this.sessions.set(session, person)
    return { body: loginOf(person), headers: { 'session-header': session } }
  }
}
