import { formatUrl, KLSiteRegex } from './addresses'
import { WHO_ASKED_HAS_LEFT } from './failures'

/** Milliseconds. A clock that differs less may be right, and the answer have been under way. */
const LONGEST_WAY = 60_000

/** Which server and site requests go to, and the session that they have there. */
export class Connection {
  #server = ''
  #site = ''
  #appId = ''
  #sessionToken = ''
  #connection = 0
  #owner = ''
  #clockDifference = 0
  readonly #waiting = new Set<() => void>()

  get server() {
    return this.#server
  }

  get site() {
    return this.#site
  }

  get appId() {
    return this.#appId
  }

  get sessionToken() {
    return this.#sessionToken
  }

  /** The site's base address. */
  get kelvoraAPIUrl() {
    return formatUrl(`${this.#server}/${this.#site}`, true)
  }

  /** Another number as soon as the connection or its session is another one. It tells an answer that comes too late. */
  get connection() {
    return this.#connection
  }

  /** A session token is for the server that gave it: it doesn't go along to another one. */
  setServer(address: string) {
    const server = formatUrl(address.replace(/\/$/, '').toLowerCase(), true)
    if (server === this.#server) return
    this.#server = server
    this.#sessionToken = ''
    this.#connection++
  }

  setSite(name: string) {
    const site = name.toLowerCase()
    if (site === this.#site) return
    this.#site = site
    this.#connection++
  }

  setAppId(appId: string) {
    this.#appId = appId
  }

  /** Begins another session, or ends the one that there is. */
  setSessionToken(token: string) {
    if (token === this.#sessionToken) return
    this.#sessionToken = token
    this.#connection++
  }

  /** The server gives the session another token now and then, with the answer to a request of this `connection`. */
  renewSessionToken(token: string, connection: number) {
    if (connection === this.#connection) this.#sessionToken = token
  }

  /** Each answer tells the server's time: people set the clocks of their devices, and some are off by days. */
  noteTime(date: string | undefined, askedAt: number) {
    // The phone has slept meanwhile, so the answer tells a time that is long over.
    if (Date.now() - askedAt > LONGEST_WAY) return
    const difference = Date.parse(date ?? '') - Date.now()
    this.#clockDifference = Math.abs(difference) > LONGEST_WAY ? difference : 0
  }

  /** What the server's clock showed when the device's showed this. */
  toServerClock(time = Date.now()) {
    return time + this.#clockDifference
  }

  /** Goes on where another one has got to. */
  take(other: Connection) {
    if (other === this) return
    this.#server = other.server
    this.#site = other.site
    this.#sessionToken = other.sessionToken
    this.#connection++
  }

  /** For what is still to be said in the name of whoever leaves: by then, this one may be somebody else's. */
  copy() {
    const copy = new Connection()
    copy.setAppId(this.#appId)
    copy.take(this)
    return copy
  }

  /** From now on it asks for this user, or for nobody. Whatever somebody else still waits for fails at once. */
  setOwner(owner: string) {
    if (owner === this.#owner) return
    this.#owner = owner
    const waiting = Array.from(this.#waiting)
    this.#waiting.clear()
    for (const giveUp of waiting) giveUp()
  }

  /** The answer, as long as whoever has asked is there: nothing that follows from it can befall the next person. */
  forOwner<Answer>(answer: Promise<Answer>) {
    return new Promise<Answer>((resolve, reject) => {
      const giveUp = () => reject(WHO_ASKED_HAS_LEFT)
      this.#waiting.add(giveUp)
      void answer.then(resolve, reject).finally(() => this.#waiting.delete(giveUp))
    })
  }

  isValidKelvoraURL(address: string) {
    return KLSiteRegex.test(address)
  }

  reset() {
    this.#server = ''
    this.#site = ''
    this.#appId = ''
    this.#sessionToken = ''
    this.#connection++
    this.#owner = ''
    this.#waiting.clear()
  }
}

/** The app's own. */
export const kelvoraAPI = new Connection()
