import { type NavigationAction, StackActions } from '@react-navigation/native'
import { action, makeObservable, observable } from 'mobx'

import { FormType, ICustomDashboardService, IFormService, IReportService, logFailure } from '@/api'
import { type AppRoutes, navigationRef } from '@/navigation'
import { links } from '@/platform/links'
import type { usePushNotification } from '@/push'
import type { useAccounts, useAuth } from '@/session'
import type { SavedAccount } from '@/storage'

import { type IncomingLink, readLink } from './readLink'

type LinkOf<Kind extends IncomingLink['kind']> = Extract<IncomingLink, { kind: Kind }>
/** For somebody who is signed in. */
type InnerLink = LinkOf<'record' | 'page'>

interface LinkParts {
  readonly accounts: Pick<
    ReturnType<typeof useAccounts>,
    'accounts' | 'currentAccount' | 'clearActiveAccount' | 'switchAccount'
  >
  readonly auth: Pick<ReturnType<typeof useAuth>, 'isAuthed' | 'logout'>
  readonly pushes: Pick<ReturnType<typeof usePushNotification>, 'releaseDevice'>
}

/** Of several links in a row only the last opens, and after a sign-in the app itself opens first. */
const OPEN_AFTER = 1000

const isFor = (link: InnerLink, account: Pick<SavedAccount, 'username' | 'url'> | null) =>
  link.kind === 'page' || (account?.username === link.user && account.url === link.site)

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
        return this.parts.auth.isAuthed ? undefined : navigationRef.navigate('Login', { code, server, site, state })
      }
      case 'magic':
        return navigationRef.navigate('Login', { server: link.server, site: link.site, token: link.token })
      case 'start':
        return this.parts.auth.isAuthed ? undefined : navigationRef.navigate('Login')
      case 'page':
      case 'record':
        return this.openOrWait(link)
      default:
        return undefined
    }
  }

  /** The sign-in state or the account has changed. */
  openWaiting() {
    const { waiting } = this
    if (!waiting || !this.parts.auth.isAuthed) return
    // Cleared first: a link of another account waits again until that account is signed in.
    this.waiting = null
    this.openOrWait(waiting)
  }

  setIsSwitching(isSwitching: boolean) {
    this.isSwitching = isSwitching
  }

  private openOrWait(link: InnerLink) {
    const { accounts, auth } = this.parts
    if (!auth.isAuthed) this.waiting = link
    else if (isFor(link, accounts.currentAccount)) void this.open(link)
    else void this.switchAccount(link)
  }

  private async takeKiosk({ migration, username, url }: LinkOf<'kioskHandover'>) {
    const { accounts, auth } = this.parts
    const account = accounts.currentAccount
    const isSameUser = account?.username === username
    const isSameSite = account?.url === url
    if (account && !isSameUser && !isSameSite) await auth.logout()
    navigationRef.navigate(isSameUser && isSameSite ? 'LastLogin' : 'Login', { migration })
  }

  private async switchAccount(link: InnerLink) {
    const { accounts, auth, pushes } = this.parts
    const account = accounts.accounts.find((candidate) => isFor(link, candidate))
    if (!account) return
    if (navigationRef.canGoBack()) {
      const shown = navigationRef.getCurrentRoute()?.key
      navigationRef.goBack()
      // A changed form stays and asks its user, who may then follow the link again.
      if (navigationRef.getCurrentRoute()?.key === shown) return
    }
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
        const isWanted = this.newest === link && auth.isAuthed && isFor(link, accounts.currentAccount)
        if (opening && isWanted) navigationRef.dispatch(opening)
      }, OPEN_AFTER)
    } catch (error) {
      logFailure('[LINKS]', error)
    }
  }
}

const push = <Name extends keyof AppRoutes>(name: Name, params: AppRoutes[Name] & object) =>
  StackActions.push(name, params)

/** How the app gets there. Nothing for a record that doesn't exist. */
async function findScreen(link: InnerLink): Promise<NavigationAction | undefined> {
  if (link.kind === 'page') return { payload: link.page, type: 'NAVIGATE' }
  const { module, id, formId } = link
  if (module === 'dashboard') {
    const dashboard = await ICustomDashboardService.getById(id)
    return dashboard ? push('DashboardView', { dashboardName: dashboard.name, id }) : undefined
  }
  if (module === 'report') {
    const report = await IReportService.findSavedReport(id)
    return report ? push('ReportView', { id, name: report.reportName }) : undefined
  }
  const isEntry = module === 'event'
  const wanted = isEntry ? formId : id
  const form = wanted ? await IFormService.getById(FormType.EVENT, wanted) : null
  if (!form || !wanted) return undefined
  const params = { formId: wanted, formIsReadOnly: false, formType: FormType.EVENT }
  return push('FormView', isEntry ? { ...params, eventId: id } : params)
}
