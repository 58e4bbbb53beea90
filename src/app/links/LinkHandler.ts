import { type NavigationAction, type NavigationState, StackActions } from '@react-navigation/native'
import { isToday } from 'date-fns'
import { action, makeObservable, observable, when } from 'mobx'

import { hostOf, kelvoraAPI, logFailure, readRecord } from '@/api'
import { findWayOn } from '@/components'
import { i18n } from '@/i18n'
import type { useKioskMode } from '@/kiosk'
import { type FormViewParams, navigationRef, unsavedWork } from '@/navigation'
import { unreachable, type useOffline, type useOfflineForms, type useUnfinishedForms } from '@/offline'
import { dialogs } from '@/platform/dialogs'
import { links } from '@/platform/links'
import { getTranslatedErrorMessage, readKioskHandover, type useAccounts, type useAuth, type useUser } from '@/session'
import type { SavedAccount } from '@/storage'

import { findKeptScreen, findScreen, type InnerLink } from './findScreen'
import { type IncomingLink, readLink } from './readLink'

type LinkOf<Kind extends IncomingLink['kind']> = Extract<IncomingLink, { kind: Kind }>

interface LinkParts {
  readonly accounts: Pick<
    ReturnType<typeof useAccounts>,
    'accounts' | 'currentAccount' | 'isAccountOf' | 'switchAccount'
  >
  readonly auth: Pick<
    ReturnType<typeof useAuth>,
    'awaitsProvider' | 'isSignedIn' | 'isSigningIn' | 'leave' | 'requireSignIn'
  >
  readonly kiosk: Pick<ReturnType<typeof useKioskMode>, 'isKiosk' | 'secureNavigation'>
  readonly offline: Pick<
    ReturnType<typeof useOffline>,
    'hasSession' | 'isOfflineMode' | 'setReconnectNavScreen' | 'trouble'
  >
  readonly offlineForms: Pick<ReturnType<typeof useOfflineForms>, 'isFormDownloaded'>
  readonly unfinished: Pick<ReturnType<typeof useUnfinishedForms>, 'has'>
  readonly user: Pick<ReturnType<typeof useUser>, 'user'>
}

/** Of several links in a row only the last opens, and after a sign-in the app itself opens first. */
const OPEN_AFTER = 1000

/** So long somebody who has just got their connection back waits for the session that comes with it. */
const RENEWAL = 5000

const hasForm = () => navigationRef.getRootState()?.routes.some(({ name }) => name === 'FormView') ?? false

type Route = NavigationState['routes'][number]

const paramsOf = ({ params }: Pick<Route, 'params'>): Partial<FormViewParams> => Object(params)

/** Where the user has the entry open that a link leads to, or a new one of their own in the same form. */
function findOpen(routes: readonly Route[], { payload }: NavigationAction, ownId: number | undefined) {
  const wanted: Pick<Route, 'name' | 'params'> = Object(payload)
  return routes.findLast((route) => {
    const { formId, eventId, userId = ownId, userIds = [userId], linkedBy } = paramsOf(route)
    // A new entry may be about others.
    const isOwn = eventId !== undefined || (userIds.join() === String(ownId) && !linkedBy)
    const isSame = formId === paramsOf(wanted).formId && eventId === paramsOf(wanted).eventId
    return route.name === 'FormView' && wanted.name === 'FormView' && isOwn && isSame
  })
}

const sayWhyNot = (reason: string, buttons?: Parameters<typeof dialogs.alert>[2]) =>
  dialogs.alert(i18n.t('errors.link-not-opened'), reason, buttons)

const askToSignIn = (address: string, signIn: () => void, text = i18n.t('screens.login.sign-in')) =>
  dialogs.alert(i18n.t('screens.login.link-title', { server: hostOf(address) }), i18n.t('screens.login.link-text'), [
    { text: i18n.t('screens.login.cancel'), style: 'cancel' },
    { text, onPress: signIn },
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
    // The coach of a kiosk may have gone to the provider's page for want of the PIN.
    if (link?.kind === 'oAuthReturn') return this.takeOAuth(link)
    // At a kiosk nobody signs in as somebody else without the coach.
    return link && this.secure(() => this.takeSignIn(link))
  }

  private secure(step: () => void) {
    this.parts.kiosk.secureNavigation(navigationRef, step, () => {
      navigationRef.goBack()
      step()
    })
  }

  private takeSignIn(link: Exclude<IncomingLink, InnerLink | LinkOf<'oAuthReturn'>>) {
    switch (link.kind) {
      case 'kioskHandover':
        return this.takeKiosk(link)
      case 'mobileHandover':
        return navigationRef.navigate('Migration', { app: link.app, cipher: link.cipher, iv: link.iv })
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
    if (!waiting || !this.parts.auth.isSignedIn) return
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
    const { accounts, auth } = this.parts
    if (!auth.isSignedIn) this.waiting = link
    else if (this.isFor(link, accounts.currentAccount)) void this.open(link)
    else {
      const account = accounts.accounts.find((candidate) => this.isFor(link, candidate))
      if (account) this.secure(() => this.afterForms(() => this.switchAccount(link, account)))
    }
  }

  /** A form that was changed asks its user first. */
  private afterForms(step: () => void) {
    const isAtWork = this.parts.auth.isSignedIn
    if (isAtWork && hasForm()) navigationRef.dispatch(StackActions.popToTop())
    // What stood above a changed form has gone now, and the form itself asks.
    if (isAtWork && hasForm()) navigationRef.dispatch(StackActions.popToTop())
    if (isAtWork && hasForm()) unsavedWork.onDiscard(() => this.afterForms(step))
    else step()
  }

  /**
   * Anybody can write a link, and what people enter after it goes to the server that it names. A device without accounts
   * is where invitations are opened.
   */
  private atKnownServer(address: string, step: () => void) {
    const known = [kelvoraAPI.server, ...this.parts.accounts.accounts.map(({ url }) => url)].map(hostOf)
    if (this.isNewDevice || known.includes(hostOf(address))) step()
    else askToSignIn(address, step)
  }

  private get isNewDevice() {
    const { accounts, currentAccount } = this.parts.accounts
    return !currentAccount && accounts.length === 0
  }

  /** The server takes such a link once: whoever taps it again waits for what the first tap has begun. */
  private isFollowed(secret: string) {
    const routes = navigationRef.getRootState()?.routes ?? []
    const isThere = routes.some(({ name, params }) => {
      const { code, token } = readRecord<Record<string, unknown>>(params)
      return name === 'Login' && (code === secret || token === secret)
    })
    return isThere && this.parts.auth.isSigningIn
  }

  private takeOAuth({ code, server, site, state }: LinkOf<'oAuthReturn'>) {
    const { auth } = this.parts
    // Without a provider's page that was opened here, this would be somebody else's doing.
    if ((auth.isSignedIn && !auth.awaitsProvider()) || this.isFollowed(code)) return
    this.atKnownServer(server, () => navigationRef.navigate('Login', { code, server, site, state }))
  }

  private takeMagic({ server, site, token }: LinkOf<'magic'>) {
    const signIn = () => this.afterForms(() => navigationRef.navigate('Login', { server, site, token }))
    if (this.isFollowed(token)) return
    if (this.parts.auth.isSignedIn) askToSignIn(server, signIn)
    else this.atKnownServer(server, signIn)
  }

  private takeKiosk({ migration, username, url }: LinkOf<'kioskHandover'>) {
    const { accounts } = this.parts
    if (!readKioskHandover(migration)) return dialogs.alert(i18n.t('errors.magic-link-invalid'))
    const signIn = () =>
      this.afterForms(() => {
        const isSaved = accounts.isAccountOf(accounts.currentAccount, username, url)
        // Whoever is at work stays so until somebody else has signed in there.
        navigationRef.navigate(isSaved ? 'LastLogin' : 'Login', { migration })
      })
    // Nobody's phone becomes a kiosk unasked.
    return this.isNewDevice ? signIn() : askToSignIn(url, signIn, i18n.t('screens.kiosk-mode.enable-kiosk-mode'))
  }

  private switchAccount(link: InnerLink, account: SavedAccount) {
    const { accounts, auth } = this.parts
    this.setIsSwitching(true)
    // From now on a newer link takes its place.
    this.waiting = link
    void auth.leave()
    accounts.switchAccount(account.id)
    navigationRef.navigate('LastLogin')
  }

  /** Now or never: nobody expects a link that was tapped without a connection an hour later. */
  private async open(link: InnerLink) {
    const { accounts, auth, kiosk, offline, offlineForms } = this.parts
    this.newest = link
    const isWanted = () => this.newest === link && auth.isSignedIn && this.isFor(link, accounts.currentAccount)
    const finish = (step: () => void) => setTimeout(() => isWanted() && step(), OPEN_AFTER)
    try {
      const isRenewing = () => !offline.hasSession && (offline.trouble === null || offline.trouble === 'connecting')
      if (isRenewing()) await when(() => !isRenewing(), { timeout: RENEWAL }).catch(() => {})
      const isKept = (formId: number) => offlineForms.isFormDownloaded(formId)
      const opening = offline.hasSession ? await findScreen(link) : findKeptScreen(link, isKept)
      if (!opening && !offline.hasSession) throw unreachable(offline)
      if (!opening) finish(() => sayWhyNot(i18n.t('errors.link-leads-nowhere')))
      else {
        finish(() => kiosk.secureNavigation(navigationRef, () => isWanted() && this.openScreen(opening)))
      }
    } catch (error) {
      logFailure('[LINKS]', error)
      finish(() => this.tellFailure(error, link))
    }
  }

  /** A reminder can come again, and its form be half filled in: were it open twice, both would be saved. */
  private openScreen(opening: NavigationAction) {
    const { kiosk, unfinished, user } = this.parts
    const state = navigationRef.getRootState()
    const open = state && findOpen(state.routes, opening, user.user?.id)
    if (open) {
      const above = state.routes.length - 1 - state.routes.indexOf(open)
      const { unfinishedKey } = paramsOf(open)
      // What somebody goes on with may still be opening.
      const isOpening = unfinishedKey !== undefined && unfinished.has(unfinishedKey)
      const beginning = unsavedWork.beginningOn(open.key) ?? (isOpening ? Date.now() : undefined)
      if (beginning && isToday(beginning)) return navigationRef.dispatch(StackActions.pop(above))
      // Yesterday's would be taken for today's. The device keeps what it holds, and the form that opens asks about it; a
      // kiosk keeps nothing.
      if (above === 0 && beginning && !kiosk.isKiosk) {
        navigationRef.reset({ ...state, index: state.index - 1, routes: state.routes.slice(0, -1) })
      }
    }
    return navigationRef.dispatch(opening)
  }

  private tellFailure(failure: unknown, link: InnerLink) {
    const wayOn = findWayOn(failure, this.parts)
    const goOn = () => {
      this.waiting = link
      void wayOn?.onPress()
    }
    sayWhyNot(
      getTranslatedErrorMessage(failure),
      wayOn && [
        { text: i18n.t('screens.login.cancel'), style: 'cancel' },
        { text: wayOn.text, onPress: goOn },
      ],
    )
  }
}
