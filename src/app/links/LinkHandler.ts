import { StackActions } from '@react-navigation/native'
import { action, makeObservable, observable } from 'mobx'

import { hostOf, kelvoraAPI, logFailure } from '@/api'
import { i18n } from '@/i18n'
import type { useKioskMode } from '@/kiosk'
import { navigationRef } from '@/navigation'
import { dialogs } from '@/platform/dialogs'
import { links } from '@/platform/links'
import { readKioskHandover, type useAccounts, type useAuth } from '@/session'
import type { SavedAccount } from '@/storage'

import { findScreen } from './findScreen'
import { type IncomingLink, readLink } from './readLink'

type LinkOf<Kind extends IncomingLink['kind']> = Extract<IncomingLink, { kind: Kind }>
/** For somebody who is signed in. */
type InnerLink = LinkOf<'record' | 'page'>

interface LinkParts {
  readonly accounts: Pick<
    ReturnType<typeof useAccounts>,
    'accounts' | 'currentAccount' | 'clearActiveAccount' | 'isAccountOf' | 'switchAccount'
  >
  readonly auth: Pick<ReturnType<typeof useAuth>, 'isAuthed' | 'isSignedIn' | 'leave'>
  readonly kiosk: Pick<ReturnType<typeof useKioskMode>, 'secureNavigation'>
}

/** Of several links in a row only the last opens, and after a sign-in the app itself opens first. */
const OPEN_AFTER = 1000

const hasForm = () => navigationRef.getRootState()?.routes.some(({ name }) => name === 'FormView') ?? false

const askToSignIn = (address: string, signIn: () => void) =>
  dialogs.alert(i18n.t('screens.login.link-title', { server: hostOf(address) }), i18n.t('screens.login.link-text'), [
    { text: i18n.t('screens.login.cancel'), style: 'cancel' },
    { text: i18n.t('screens.login.sign-in'), onPress: signIn },
  ])

/** Turns links from outside into screens, after a sign-in or a change of accounts where they need one. */
export class LinkHandler {
  isSwitching = false
  private readonly parts: LinkParts
  /** Opens once somebody has signed in. */
  private waiting: InnerLink | null = null
  private newest: InnerLink | null = null

  constructor(parts: LinkParts) {
    this.parts = parts
    makeObservable(this, { isSwitching: observable, setIsSwitching: action })
  }

  async handle(address: string) {
    // The link may be the end of a sign-in page that the app has open.
    links.closeInApp()
    const link = readLink(address)
    if (link?.kind === 'page' || link?.kind === 'record') return this.openOrWait(link)
    // At a kiosk nobody signs in as somebody else without the coach.
    return link && this.secure(() => this.takeSignIn(link))
  }

  /** A session that was renewed in the background is nobody's before they have signed in. */
  private get isOpen() {
    return this.parts.auth.isAuthed && this.parts.auth.isSignedIn
  }

  private secure(step: () => void) {
    this.parts.kiosk.secureNavigation(navigationRef, step, () => {
      navigationRef.goBack()
      step()
    })
  }

  private takeSignIn(link: Exclude<IncomingLink, InnerLink>) {
    switch (link.kind) {
      case 'kioskHandover':
        return this.takeKiosk(link)
      case 'mobileHandover':
        return navigationRef.navigate('Migration', { app: link.app, cipher: link.cipher, iv: link.iv })
      case 'oAuthReturn':
        return this.takeOAuth(link)
      case 'magic':
        return this.takeMagic(link)
      default:
        // Every kind has its case above.
        return link satisfies never
    }
  }

  /** The sign-in state or the account has changed. */
  openWaiting() {
    const { waiting } = this
    if (!waiting || !this.isOpen) return
    this.waiting = null
    // Whoever has signed in as somebody else stays signed in, and the link is dropped.
    if (this.isFor(waiting, this.parts.accounts.currentAccount)) void this.open(waiting)
  }

  setIsSwitching(isSwitching: boolean) {
    this.isSwitching = isSwitching
  }

  private isFor(link: InnerLink, account: SavedAccount | null) {
    return link.kind === 'page' || this.parts.accounts.isAccountOf(account, link.user, link.site)
  }

  private openOrWait(link: InnerLink) {
    const { accounts } = this.parts
    if (!this.isOpen) this.waiting = link
    else if (this.isFor(link, accounts.currentAccount)) void this.open(link)
    else {
      const account = accounts.accounts.find((candidate) => this.isFor(link, candidate))
      if (account) this.secure(() => void this.switchAccount(link, account))
    }
  }

  /** False while a form is open that was changed: it asks its user, who may then follow the link again. */
  private closeForms() {
    if (!this.parts.auth.isSignedIn) return true
    if (hasForm()) navigationRef.dispatch(StackActions.popToTop())
    return !hasForm()
  }

  /**
   * Anybody can write a link, and what people enter after it goes to the server that it names. A device without accounts
   * is where invitations are opened.
   */
  private atKnownServer(address: string, step: () => void) {
    const { accounts, currentAccount } = this.parts.accounts
    const known = [kelvoraAPI.server, ...accounts.map(({ url }) => url)].map(hostOf)
    if ((!currentAccount && accounts.length === 0) || known.includes(hostOf(address))) step()
    else askToSignIn(address, step)
  }

  private takeOAuth({ code, server, site, state }: LinkOf<'oAuthReturn'>) {
    // Nobody who is signed in has asked for a provider's page, so this would be somebody else's doing.
    if (this.parts.auth.isSignedIn) return
    this.atKnownServer(server, () => navigationRef.navigate('Login', { code, server, site, state }))
  }

  private takeMagic({ server, site, token }: LinkOf<'magic'>) {
    const signIn = () => {
      if (this.closeForms()) navigationRef.navigate('Login', { server, site, token })
    }
    if (this.parts.auth.isSignedIn) askToSignIn(server, signIn)
    else this.atKnownServer(server, signIn)
  }

  private takeKiosk({ migration, username, url }: LinkOf<'kioskHandover'>) {
    const { accounts } = this.parts
    if (!readKioskHandover(migration)) return dialogs.alert(i18n.t('errors.magic-link-invalid'))
    return this.atKnownServer(url, () => {
      if (!this.closeForms()) return
      const isSaved = accounts.isAccountOf(accounts.currentAccount, username, url)
      // Whoever is at work stays so until somebody else has signed in there.
      navigationRef.navigate(isSaved ? 'LastLogin' : 'Login', { migration })
    })
  }

  private async switchAccount(link: InnerLink, account: SavedAccount) {
    const { accounts, auth } = this.parts
    if (!this.closeForms()) return
    this.setIsSwitching(true)
    // From now on a newer link takes its place.
    this.waiting = link
    await auth.leave()
    accounts.clearActiveAccount()
    accounts.switchAccount(account.id)
    navigationRef.navigate('LastLogin')
  }

  private async open(link: InnerLink) {
    const { accounts, kiosk } = this.parts
    this.newest = link
    const isWanted = () => this.newest === link && this.isOpen && this.isFor(link, accounts.currentAccount)
    try {
      const opening = await findScreen(link)
      const openScreen = () => opening && isWanted() && navigationRef.dispatch(opening)
      setTimeout(() => {
        if (opening && isWanted()) kiosk.secureNavigation(navigationRef, openScreen)
      }, OPEN_AFTER)
    } catch (error) {
      logFailure('[LINKS]', error)
    }
  }
}
