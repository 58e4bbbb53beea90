import { StackActions } from '@react-navigation/native'
import { action, makeObservable, observable } from 'mobx'

import { logFailure } from '@/api'
import { navigationRef } from '@/navigation'
import { links } from '@/platform/links'
import type { usePushNotification } from '@/push'
import type { useAccounts, useAuth } from '@/session'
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
  readonly auth: Pick<ReturnType<typeof useAuth>, 'isAuthed' | 'isSignedIn' | 'logout'>
  readonly pushes: Pick<ReturnType<typeof usePushNotification>, 'releaseDevice'>
}

/** Of several links in a row only the last opens, and after a sign-in the app itself opens first. */
const OPEN_AFTER = 1000

const hasForm = () => navigationRef.getRootState()?.routes.some(({ name }) => name === 'FormView') ?? false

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
    switch (link?.kind) {
      case 'kioskHandover':
        return this.takeKiosk(link)
      case 'mobileHandover':
        return navigationRef.navigate('Migration', { app: link.app, cipher: link.cipher, iv: link.iv })
      case 'oAuthReturn': {
        const { code, server, site, state } = link
        // Nobody who is signed in has asked for a provider's page, so this would be somebody else's doing.
        return this.parts.auth.isSignedIn ? undefined : navigationRef.navigate('Login', { code, server, site, state })
      }
      case 'magic':
        return this.takeMagic(link)
      case 'page':
      case 'record':
        return this.openOrWait(link)
      default:
        // Every kind has its case above.
        return link satisfies undefined
    }
  }

  /** The sign-in state or the account has changed. */
  openWaiting() {
    const { waiting } = this
    const { accounts, auth } = this.parts
    if (!waiting || !auth.isAuthed) return
    this.waiting = null
    // Whoever has signed in as somebody else stays signed in, and the link is dropped.
    if (this.isFor(waiting, accounts.currentAccount)) void this.open(waiting)
  }

  setIsSwitching(isSwitching: boolean) {
    this.isSwitching = isSwitching
  }

  private isFor(link: InnerLink, account: SavedAccount | null) {
    return link.kind === 'page' || this.parts.accounts.isAccountOf(account, link.user, link.site)
  }

  private openOrWait(link: InnerLink) {
    const { accounts, auth } = this.parts
    if (!auth.isAuthed) this.waiting = link
    else if (this.isFor(link, accounts.currentAccount)) void this.open(link)
    else void this.switchAccount(link)
  }

  /** False while a form is open that was changed: it asks its user, who may then follow the link again. */
  private closeForms() {
    if (!this.parts.auth.isSignedIn) return true
    if (hasForm()) navigationRef.dispatch(StackActions.popToTop())
    return !hasForm()
  }

  private takeMagic({ server, site, token }: LinkOf<'magic'>) {
    if (this.closeForms()) navigationRef.navigate('Login', { server, site, token })
  }

  private takeKiosk({ migration, username, url }: LinkOf<'kioskHandover'>) {
    const { accounts } = this.parts
    if (!this.closeForms()) return
    const isSaved = accounts.isAccountOf(accounts.currentAccount, username, url)
    // Whoever is at work stays so until somebody else has signed in there.
    navigationRef.navigate(isSaved ? 'LastLogin' : 'Login', { migration })
  }

  private async switchAccount(link: InnerLink) {
    const { accounts, auth, pushes } = this.parts
    const account = accounts.accounts.find((candidate) => this.isFor(link, candidate))
    if (!account || !this.closeForms()) return
    this.setIsSwitching(true)
    await pushes.releaseDevice()
    // From now on a newer link takes its place.
    this.waiting = link
    await auth.logout()
    accounts.clearActiveAccount()
    accounts.switchAccount(account.id)
    navigationRef.navigate('LastLogin')
  }

  private async open(link: InnerLink) {
    const { accounts, auth } = this.parts
    this.newest = link
    try {
      const opening = await findScreen(link)
      setTimeout(() => {
        const isWanted = this.newest === link && auth.isAuthed && this.isFor(link, accounts.currentAccount)
        if (opening && isWanted) navigationRef.dispatch(opening)
      }, OPEN_AFTER)
    } catch (error) {
      logFailure('[LINKS]', error)
    }
  }
}
