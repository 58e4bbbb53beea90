import { appFailure, type ApplicationDetails, type Connection, formatUrl, kelvoraAPI, removeProtocol } from '@/api'
import { Fetched, observeFields } from '@/state'

import { getTranslatedErrorMessage } from '../../errorTexts'
import { connectBeside, connectTo } from '../../siteConnection'

type FetchDetails = (at: Connection) => Promise<ApplicationDetails | null>

/** The site that somebody names by its address, and what it tells of itself once the address is complete. */
export class SiteChoice {
  address: string
  /** What the site calls itself. It is shown in place of the address. */
  name: string
  /** Where the site is asked, once `connect` has been called. Whoever signs in gets another one from `connectAnew`. */
  readonly connection = connectBeside()
  private readonly answer = new Fetched<ApplicationDetails>('[SITE]')
  private isTouched = false
  private readonly fetchDetails: FetchDetails

  constructor(fetchDetails: FetchDetails, address = '', name = '') {
    this.fetchDetails = fetchDetails
    this.address = formatUrl(address)
    this.name = name
    observeFields(this, { except: ['answer', 'connection', 'fetchDetails'] })
  }

  /** Null until the site has answered. */
  get details() {
    return this.answer.value
  }

  get problem() {
    if (!this.address) return 'url-required-error'
    // Letters from an organisation name it in capitals, too.
    const address = formatUrl(this.address, true).toLowerCase()
    return kelvoraAPI.isValidKelvoraURL(address) ? undefined : 'invalid-url'
  }

  /** Nobody is told of a problem while they are still typing. */
  get shownProblem() {
    return this.isTouched ? this.problem : undefined
  }

  /** Why the site couldn't be asked. */
  get shownFailure() {
    return this.answer.failure ? getTranslatedErrorMessage(this.answer.failure) : ''
  }

  setAddress = (address: string) => {
    this.address = removeProtocol(address)
    this.name = ''
    this.answer.clear()
    this.isTouched = false
  }

  touch() {
    this.isTouched = true
  }

  connect() {
    connectTo(this.address, this.connection)
  }

  connectAnew() {
    return connectBeside(this.address)
  }

  /** Asks the site what it is; gives nothing when it doesn't answer, or for an address that has changed since. */
  async ask() {
    this.touch()
    if (this.problem) return null
    this.connect()
    const failure = await this.answer.fetch(
      async () => {
        const details = await this.fetchDetails(this.connection)
        if (!details) throw appFailure('NotOkayResponse')
        return details
      },
      ({ applicationName }) => this.setName(applicationName ?? ''),
    )
    return failure ? null : this.details
  }

  private setName(name: string) {
    this.name = name
  }
}
