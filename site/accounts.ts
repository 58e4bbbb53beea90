import { randomBytes, randomInt, randomUUID } from 'node:crypto'

import { backupCodes } from './data/passwordPolicy.ts'
import type { Person } from './data/people.ts'
import type { SiteSettings } from './data/sites.ts'
import { loginException } from './refusals.ts'

const FAILURES_ALLOWED = 5
const BLOCKED_FOR = 60_000
const DAY = 86_400_000

/** Who may enter, and by what: passwords, links, registered devices, and the codes that are under way. */
export class Accounts {
  readonly #people: readonly Person[]
  readonly #settings: SiteSettings
  readonly #failures = new Map<Person, { count: number; last: number }>()
  readonly #devices = new Map<string, { token: string; person: Person; since: number }>()
  readonly #codes = new Map<Person, string>()
  readonly #backupCodes = new Map<Person, Set<string>>()
  readonly #states = new Set<string>()
  readonly #oneTimeTokens = new Map<string, Person>()

  constructor(people: readonly Person[], settings: SiteSettings) {
    this.#people = people
    this.#settings = settings
  }

  /** User names and e-mail addresses sign in alike, in any letter case. */
  find(username: string): Person | undefined {
    const wanted = username.trim().toLowerCase()
    return this.#people.find(({ user }) => user.username === wanted || user.emailAddress === wanted)
  }

  /** An identity provider knows everybody by the same name and password, and lets in whoever may not use them here. */
  byProvider(username: string, password: string): Person {
    const person = this.find(username)
    if (person?.password !== password) throw loginException('The user name or the password is wrong')
    return allowed(person)
  }

  byPassword(username: string, password: string): Person {
    const person = this.find(username)
    if (!person) throw loginException('Username or password incorrect')
    const failures = this.#failures.get(person) ?? { count: 0, last: 0 }
    const isBlocked = failures.count >= FAILURES_ALLOWED && Date.now() < failures.last + BLOCKED_FOR
    if (person.isBlocked || isBlocked) {
      throw loginException('Your account is locked after too many failed login attempts. Please try again later')
    }
    if (password !== person.password) {
      this.#failures.set(person, { count: failures.count + 1, last: Date.now() })
      throw loginException('Username or password incorrect')
    }
    this.#failures.delete(person)
    if (person.singleSignOnOnly) throw loginException('You are not allowed to login via a password')
    return allowed(person)
  }

  byLink(token: string): Person {
    const person = this.#people.find(({ linkToken }) => linkToken === token)
    if (!person) throw loginException('Magic Link token is invalid')
    if (person.linkExpired) throw loginException('Magic Link token has expired')
    allowed(person)
    // It counts once.
    delete person.linkToken
    return person
  }

  /** The token of the link that brings a person in. */
  linkTokenFor(person: Person): string {
    return (person.linkToken ??= randomUUID())
  }

  byDevice(deviceId: string, token: string): Person {
    const device = this.#devices.get(deviceId)
    if (!device || device.token !== token) throw loginException('Device id or token incorrect')
    if (Date.now() >= device.since + this.#settings.deviceDays * DAY) throw loginException('Device token has expired')
    return allowed(device.person)
  }

  registerDevice(deviceId: string, person: Person): string {
    const token = randomUUID()
    this.#devices.set(deviceId, { token, person, since: Date.now() })
    return token
  }

  /** A token that lets one request act for the person. */
  giveOneTimeToken(person: Person): string {
    const token = randomUUID()
    this.#oneTimeTokens.set(token, person)
    return token
  }

  takeOneTimeToken(token: string): Person | undefined {
    const person = this.#oneTimeTokens.get(token)
    this.#oneTimeTokens.delete(token)
    return person
  }

  /** Ties the answer of an OAuth page to the request for it. It has signs that must be encoded in addresses. */
  newState(): string {
    const state = `${randomBytes(9).toString('base64')}+/==`
    this.#states.add(state)
    return state
  }

  takeState(state: string): boolean {
    return this.#states.delete(state)
  }

  newCode(person: Person): string {
    const code = this.#settings.verificationCode || String(randomInt(1_000_000)).padStart(6, '0')
    this.#codes.set(person, code)
    return code
  }

  /** The app sends a one-time code as a number, without its leading zeros. A backup code counts once. */
  takeCode(person: Person, code: string): boolean {
    return Number(this.#codes.get(person) ?? NaN) === Number(code) || this.backupCodesOf(person).delete(code)
  }

  /** Those that are left. */
  backupCodesOf(person: Person): Set<string> {
    const codes = this.#backupCodes.get(person) ?? new Set(backupCodes)
    this.#backupCodes.set(person, codes)
    return codes
  }
}

const allowed = (person: Person): Person => {
  if (person.isInactive) throw loginException('Your account is not active')
  return person
}
