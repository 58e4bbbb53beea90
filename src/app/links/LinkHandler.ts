import { StackActions } from '@react-navigation/native'
import { action, makeObservable, observable } from 'mobx'

import { FormType, ICustomDashboardService, IFormService, IReportService, logFailure } from '@/api'
import { type AppRoutes, navigationRef } from '@/navigation'
import { links } from '@/platform/links'
import type { usePushNotification } from '@/push'
import type { useAccounts, useAuth } from '@/session'
import type { SavedAccount } from '@/storage'

import { type IncomingLink, type Page, readLink } from './readLink'

type RecordLink = Extract<IncomingLink, { kind: 'record' }>

/** Of several links in a row only the last opens its screen. */
const OPEN_AFTER = 1000

const belongsTo = (link: RecordLink, account: SavedAccount | null) =>
  account?.username === link.user && account.url === link.site

/** Turns links from outside into screens, after a sign-in or a change of accounts where they need one. */
export class LinkHandler {
  isSwitching = false
  #auth: ReturnType<typeof useAuth>
  #accounts: ReturnType<typeof useAccounts>
  #pushes: ReturnType<typeof usePushNotification>
  /** Opens once somebody has signed in. */
  #waiting: RecordLink | Page | null = null
  #opening: ReturnType<typeof setTimeout> | undefined

  constructor(
    auth: ReturnType<typeof useAuth>,
    accounts: ReturnType<typeof useAccounts>,
    pushes: ReturnType<typeof usePushNotification>,
  ) {
    this.#auth = auth
    this.#accounts = accounts
    this.#pushes = pushes
    makeObservable(this, { isSwitching: observable, setIsSwitching: action })
  }

  async handle(address: string) {
    // The link may be the end of a sign-in page that the app has open.
    links.closeInApp()
    const link = readLink(address)
    if (!link) return undefined
    switch (link.kind) {
      case 'kioskHandover':
        return this.#takeKiosk(link)
      case 'mobileHandover':
        return navigationRef.navigate('Migration', { app: link.app, cipher: link.cipher, iv: link.iv })
      case 'oAuthReturn':
        // Nobody who is signed in has asked for a provider's page, so this would be somebody else's doing.
        if (this.#auth.isAuthed) return undefined
        return navigationRef.navigate('Login', {
          code: link.code,
          server: link.server,
          site: link.site,
          state: link.state,
        })
      case 'magic':
        return navigationRef.navigate('Login', { server: link.server, site: link.site, token: link.token })
      case 'page':
        return this.#openOrWait(link.page)
      default:
        return this.#openOrWait(link)
    }
  }

  /** The sign-in state or the account has changed. */
  openWaiting() {
    const waiting = this.#waiting
    if (!waiting || !this.#auth.isAuthed) return
    // Cleared first: a link of another account waits again until that account is signed in.
    this.#waiting = null
    this.#openOrWait(waiting)
  }

  setIsSwitching(isSwitching: boolean) {
    this.isSwitching = isSwitching
  }

  #openOrWait(target: RecordLink | Page) {
    if ('kind' in target) {
      if (!this.#auth.isAuthed) this.#waiting = target
      else if (belongsTo(target, this.#accounts.currentAccount)) void this.#openRecord(target)
      else void this.#switchAccount(target)
    } else if (target.name === 'Login') {
      // The bare address opens the app; somebody who is signed in stays where they are.
      if (!this.#auth.isAuthed) navigationRef.navigate('Login')
    } else if (this.#auth.isAuthed) {
      navigationRef.dispatch(StackActions.push(target.name, 'params' in target ? target.params : undefined))
    } else {
      this.#waiting = target
    }
  }

  async #takeKiosk({ migration, username, url }: Extract<IncomingLink, { kind: 'kioskHandover' }>) {
    const account = this.#accounts.currentAccount
    const isSameUser = account?.username === username
    const isSameSite = account?.url === url
    if (account && !isSameUser && !isSameSite) await this.#auth.logout()
    navigationRef.navigate(isSameUser && isSameSite ? 'LastLogin' : 'Login', { migration })
  }

  async #switchAccount(link: RecordLink) {
    const account = this.#accounts.accounts.find((candidate) => belongsTo(link, candidate))
    if (!account) return
    if (navigationRef.canGoBack()) navigationRef.goBack()
    this.setIsSwitching(true)
    await this.#pushes.releaseDevice()
    await this.#auth.logout()
    this.#accounts.clearActiveAccount()
    this.#accounts.switchAccount(account.id)
    this.#waiting = link
    navigationRef.navigate('LastLogin')
  }

  async #openRecord(link: RecordLink) {
    try {
      const screen = await findScreen(link)
      if (screen && belongsTo(link, this.#accounts.currentAccount)) this.#openLater(screen)
    } catch (error) {
      logFailure('[LINKS]', error)
    }
  }

  #openLater({ name, params }: RecordScreen) {
    clearTimeout(this.#opening)
    this.#opening = setTimeout(() => navigationRef.dispatch(StackActions.push(name, params)), OPEN_AFTER)
  }
}

type RecordScreen =
  | { name: 'FormView'; params: AppRoutes['FormView'] }
  | { name: 'DashboardView'; params: AppRoutes['DashboardView'] }
  | { name: 'ReportView'; params: AppRoutes['ReportView'] }

const findScreen = async ({ module, id, formId }: RecordLink): Promise<RecordScreen | undefined> => {
  if (module === 'dashboard') {
    const dashboard = await ICustomDashboardService.getById(id)
    return dashboard ? { name: 'DashboardView', params: { dashboardName: dashboard.name, id } } : undefined
  }
  if (module === 'report') {
    const report = await IReportService.findSavedReport(id)
    return report ? { name: 'ReportView', params: { id, name: report.reportName } } : undefined
  }
  const isEntry = module === 'event'
  const wanted = isEntry ? formId : id
  const form = wanted ? await IFormService.getById(FormType.EVENT, wanted) : null
  if (!form || !wanted) return undefined
  const params = { formId: wanted, formIsReadOnly: false, formName: form.name, formType: FormType.EVENT }
  return { name: 'FormView', params: isEntry ? { ...params, eventId: id } : params }
}
