import { randomUUID } from 'node:crypto'

import type { LoginAction } from '../src/api/records.ts'
import type { Person } from './data/people.ts'

/** One person signed in on one device. */
export interface Session {
  person: Person
  /** The newest token. */
  token: string
  /** Steps that the person must still take before the site answers anything else. */
  pending: LoginAction[]
  replies: number
}

export class Sessions {
  readonly #byToken = new Map<string, Session>()

  start(person: Person, pending: LoginAction[]): Session {
    const session = { person, token: '', pending, replies: 0 }
    this.renew(session)
    return session
  }

  find(token: string): Session | undefined {
    return this.#byToken.get(token)
  }

  /** The older tokens stay good: requests under way and the cookies of web pages still carry them. */
  renew(session: Session) {
    session.token = randomUUID().replaceAll('-', '').toUpperCase()
    this.#byToken.set(session.token, session)
  }

  end(ended: Session) {
    for (const [token, session] of this.#byToken) if (session === ended) this.#byToken.delete(token)
  }

  endAll() {
    this.#byToken.clear()
  }
}
