import { observable } from 'mobx'

import { type ApplicationDetails, compareVersion, logFailure } from '@/api'
import type { AppRoutes } from '@/navigation'
import { observeFields } from '@/state'
import type { SavedAccount } from '@/storage'

import type { Auth } from '../../Auth'
import type { KioskMigrationPayload } from '../../formerApps'
import { SiteChoice } from '../parts/SiteChoice'

type Server = Pick<Auth, 'checkLoginType' | 'fetchApplicationDetails' | 'fetchOAuthUrlMobile' | 'fetchSSOUrl'>

/** Someone else who signs users in for the site. */
interface Provider {
  /** Empty when the site doesn't tell. */
  name: string
  /** Where its page begins, as far as it is known. Whoever opens the page asks for it anew. */
  address?: string | null
}

const UNNAMED: Provider = { name: '' }

interface Providers {
  singleSignOn: Provider | null
  oAuth: Provider | null
  /** Whose they are. */
  site: string
}

type Field = 'username' | 'password' | 'terms'

/** From this version on a site tells by itself which providers it has. */
const TELLS_PROVIDERS = '2023.4.3'

/** Milliseconds. */
const PASSWORD_STAYS = 60_000

/** What somebody types to sign in, and the ways in that the site offers them. */
export class SignInForm {
  readonly site: SiteChoice
  username: string
  password: string
  rememberMe: boolean
  agreesToTerms: boolean
  /** Why the newest attempt failed. */
  refusal = ''
  private providers: Providers
  /** Site and user for whom only a provider's sign-in counts. */
  private providerOnly = ''
  private readonly touched = observable.set<Field>()
  private readonly server: Server

  constructor(server: Server, account: SavedAccount | null, route: AppRoutes['Login']) {
    const linked = route?.server && route.site ? `${route.server}/${route.site}` : ''
    this.server = server
    this.site = new SiteChoice(server.fetchApplicationDetails, account?.url ?? linked, account?.applicationName)
    this.username = account?.username ?? route?.username ?? ''
    this.password = route?.password ?? ''
    this.rememberMe = account !== null && account.type !== 'session'
    this.agreesToTerms = account !== null
    this.providers = {
      oAuth: null,
      singleSignOn: account?.type === 'SSO' ? UNNAMED : null,
      site: this.site.address,
    }
    observeFields(this, { except: ['server'] })
  }

  get oAuth() {
    return this.providers.site === this.site.address ? this.providers.oAuth : null
  }

  get singleSignOn() {
    // Whoever must use a provider has to have one, whatever else the site told.
    const needsOne = this.mustUseProvider && !this.oAuth
    const known = this.providers.site === this.site.address ? this.providers.singleSignOn : null
    return known ?? (needsOne ? UNNAMED : null)
  }

  /** The site doesn't let this user in by password. */
  get mustUseProvider() {
    return this.providerOnly !== '' && this.providerOnly === this.site.address + this.username
  }

  /** All that a provider needs to know. */
  get isReadyForProvider() {
    return !this.site.problem && this.agreesToTerms
  }

  get isReadyForPassword() {
    return this.isReadyForProvider && Boolean(this.username && this.password)
  }

  /** Nobody is told of an empty field that they may not need, or haven't come to yet. */
  isMissing(field: Field) {
    if (!this.touched.has(field)) return false
    if (field === 'terms') return !this.agreesToTerms
    return !this[field] && !this.oAuth && !this.singleSignOn
  }

  setUsername = (username: string) => {
    this.username = username
    this.refusal = ''
  }

  setPassword = (password: string) => {
    this.password = password
    this.refusal = ''
  }

  /**
   * What is sent. A sign-in that fails or is given up leaves the password for another try, but not for whoever comes to the
   * device next: on one that a team shares, it goes at once.
   */
  takeCredentials(isShared: boolean) {
    const { password, username } = this
    if (isShared) this.forget(password)
    else setTimeout(() => this.forget(password), PASSWORD_STAYS)
    return { password, username }
  }

  /** With what a former app hands over. */
  fill({ URL: address, username, rememberMe }: KioskMigrationPayload, password: string) {
    this.site.setAddress(address)
    this.username = username
    this.password = password
    if (rememberMe) this.rememberMe = true
  }

  agreeToTerms() {
    this.agreesToTerms = true
  }

  toggleRememberMe = () => {
    this.rememberMe = !this.rememberMe
  }

  toggleTerms = () => {
    this.agreesToTerms = !this.agreesToTerms
    this.touch('terms')
  }

  touch(field: Field) {
    this.touched.add(field)
  }

  /** Shows what a provider still needs. */
  touchForProvider() {
    this.site.touch()
    this.touch('terms')
  }

  refuse(text: string) {
    this.refusal = text
  }

  /** The site's address is complete. */
  async askSite() {
    const details = await this.site.ask()
    if (details) await this.findProviders(details)
  }

  /** The user's name is complete. */
  async askLoginType() {
    const asked = this.site.address + this.username
    if (!this.username || this.site.problem) return
    this.site.connect()
    const type = await this.server.checkLoginType(this.username, this.site.connection)
    this.setProviderOnly(type === 'ssologinpagetype' ? asked : '')
  }

  /** Whoever has no password needs a provider's button, whatever becomes of the requests for its page. */
  private async findProviders(details: ApplicationDetails) {
    const { address: site, connection } = this.site
    const { buildNumber, oAuthAvailable, oAuthOrgName = '', samlConfigAvailable, ssoOrgName = '' } = details
    // Somebody who has signed in by one before can do so again, whatever the site tells.
    const known = this.providers.site === site ? this.providers.singleSignOn : null
    try {
      if (compareVersion(buildNumber, TELLS_PROVIDERS) === -1) {
        // A site that couldn't tell may have one.
        const found = await this.server.fetchSSOUrl(true, connection).catch(() => ({ name: '', url: site }))
        this.setProviders({ oAuth: null, singleSignOn: found?.url ? { name: found.name } : known, site })
        return
      }
      const providers = {
        oAuth: oAuthAvailable ? { name: oAuthOrgName } : null,
        singleSignOn: samlConfigAvailable ? { name: ssoOrgName } : known,
        site,
      }
      this.setProviders(providers)
      if (!providers.oAuth) return
      const address = await this.server.fetchOAuthUrlMobile(connection)
      this.setProviders({ ...providers, oAuth: { ...providers.oAuth, address } })
    } catch (error) {
      logFailure('[AUTH]', error)
    }
  }

  private forget(password: string) {
    if (this.password === password) this.password = ''
  }

  private setProviders(providers: Providers) {
    if (providers.site === this.site.address) this.providers = providers
  }

  private setProviderOnly(siteAndUser: string) {
    this.providerOnly = siteAndUser
  }
}
