import { makeAutoObservable, observableRef } from 'mobx'

import {
  type ApplicationDetails,
  IApplicationService,
  IUserService,
  kelvoraAPI,
  logFailure,
  type LoginAction,
  type LoginProperties,
  type LoginResult,
  makeClientTimeString,
  makeIsoTimeString,
  performKelvoraRequest,
  type RequestError,
  withTexts,
} from '@/api'

import { getDeviceInfo } from './getDeviceInfo'

/** A failure that the app itself raises, in the form of the server's. */
export const failure = (type: RequestError['type'], subType: string): RequestError => ({
  success: false,
  type,
  subType,
})

const loginProperties = async (appName: string): Promise<LoginProperties> => ({
  appName,
  entryModule: 'kelvora',
  ...(await getDeviceInfo()),
  clientTime: makeIsoTimeString(),
})

/** Gives null for an answer that names no user. A user without permissions is refused. */
function accept(result: LoginResult | null | undefined) {
  if (!result?.user?.username) return null
  if (!result.permissions?.length) throw failure('AppException', 'NoPermissionsException')
  return result
}

const SHOWN_TEXTS = [
  'applicationName',
  'buildNumber',
  'terms',
  'preferredDateFormat',
  'ssoOrgName',
  'oAuthOrgName',
  'headerImageUrl',
] as const

/**
 * The session with the connected site, and the server's own operations for signing in. They send a request and check
 * its answer; accounts, credentials and the signed-in user are the business of `useAuth`.
 */
export class ServerSession {
  /** The session is open and the server wants nothing more before it lets the user in. */
  isAuthed: boolean
  /** What the server still wants, in its order; null when nobody is signing in. */
  loginActions: readonly LoginAction[] | null
  /** Of the site that was asked last. */
  applicationDetails: ApplicationDetails | null = null
  private attempts = 0

  constructor(isAuthed = false, loginActions: readonly LoginAction[] | null = null) {
    this.isAuthed = isAuthed
    this.loginActions = loginActions
    makeAutoObservable(this, { applicationDetails: observableRef, loginActions: observableRef })
  }

  setIsAuthed = (isAuthed: boolean) => {
    this.isAuthed = isAuthed
  }

  setLoginActions = (loginActions: readonly LoginAction[] | null) => {
    this.loginActions = loginActions
  }

  clearLoginActionOfType = (type: LoginAction['type']) => {
    this.loginActions = this.loginActions?.filter((action) => action.type !== type) ?? null
  }

  passwordLogin = async (username: string, password: string) => {
    if (!username || !password) throw failure('KelvoraException', 'IncorrectUsernamePasswordException')
    const result = await IUserService.loginUser(username, password, await loginProperties(kelvoraAPI.site))
    const accepted = accept(result)
    if (!accepted) throw failure('AppException', 'NoPermissionsException')
    return accepted
  }

  magicLinkLogin = async (server: string, site: string, linkToken: string) => {
    if (kelvoraAPI.sessionToken && (await this.hasOpenSession())) await this.endOnServer()
    kelvoraAPI.setServer(server)
    kelvoraAPI.setSite(site)
    return accept(await IUserService.loginUserAndRegisterIfNecessary(linkToken, await loginProperties(site)))
  }

  oAuthLogin = async (server: string, site: string, code: string, state: string) => {
    kelvoraAPI.setServer(server)
    kelvoraAPI.setSite(site)
    if (!code || !state) return null
    const body = { state: decodeURIComponent(state), code, loginProperties: await loginProperties(site) }
    return accept(await performKelvoraRequest<LoginResult | null>(body, 'POST', '/api/v2/user/oauthLoginUser'))
  }

  ssoLogin = async (sessionToken: string) => {
    kelvoraAPI.setSessionToken(sessionToken)
    return accept(await IUserService.completeSSOLogin(await loginProperties(kelvoraAPI.site)))
  }

  persistentLogin = async (deviceId: string, deviceToken: string) => {
    return accept(await IUserService.persistentUserLogin(deviceId, deviceToken, await loginProperties(kelvoraAPI.site)))
  }

  fetchApplicationDetails = async () => {
    const { connection, site } = kelvoraAPI
    const reply = await IApplicationService.getApplicationDescriptionMobile(makeClientTimeString(), site, true)
    const details = reply ? withTexts(reply, SHOWN_TEXTS) : null
    if (connection === kelvoraAPI.connection) this.setApplicationDetails(details)
    return details
  }

  /** "ssologinpagetype" for somebody who has to use single sign-on; nothing when the server can't be asked. */
  checkLoginType = async (username: string) => {
    try {
      return (await IUserService.checkLoginType(username, false))?.type
    } catch (error) {
      logFailure('[AUTH]', error)
      return undefined
    }
  }

  /** The site's single sign-on provider, with the address where it begins: in the app or in a browser of its own. */
  fetchSSOUrl = async (mobile = false) => {
    try {
      const providers = Object.entries((await IUserService.getSsoProviderRedirects(false)) ?? {})
      const [name] = providers[0] ?? []
      if (name === undefined) return null
      const url = providers.map(([, address]) => address).find((address) => address !== null)
      return { name, url: mobile ? url?.replace('=main', '=zuvapp') : url }
    } catch (error) {
      logFailure('[AUTH]', error)
      return null
    }
  }

  /** The address of the provider's page, which comes back to the app by a link that begins with `linkPrefix`. */
  fetchOAuthUrlMobile = async (linkPrefix: string) => {
    const host = kelvoraAPI.server.replace('https://', '')
    const redirectUrl = `${linkPrefix}oauth/${host}/${kelvoraAPI.site}`
    try {
      const path = '/api/v2/user/generateOAuthRedirectLink'
      return await performKelvoraRequest<string | null>({ redirectUrl }, 'POST', path)
    } catch (error) {
      logFailure('[AUTH]', error)
      return null
    }
  }

  /** Rejects when the server could not be asked. Its refusal says nothing, or people could find out who has an account. */
  sendForgotPassword = async (emailAddress: string) => {
    try {
      await IUserService.sendPassword(emailAddress)
    } catch (error) {
      logFailure('[AUTH]', error)
      if (Object(error).type !== 'KelvoraException') throw error
    }
  }

  /** Gives whether the attempt to sign in that begins now is still the newest: another one or a sign-out ends it. */
  startAttempt = () => {
    const attempt = ++this.attempts
    return () => attempt === this.attempts
  }

  endOnServer = async () => {
    try {
      await IUserService.logout()
    } catch (error) {
      logFailure('[AUTH]', error)
    }
  }

  /** On this device. The server is told by `endOnServer`. */
  close = () => {
    this.attempts++
    this.isAuthed = false
    this.loginActions = null
    this.applicationDetails = null
  }

  private async hasOpenSession() {
    try {
      return Boolean((await IUserService.isLoggedIn())?.user)
    } catch {
      return false
    }
  }

  private setApplicationDetails(details: ApplicationDetails | null) {
    this.applicationDetails = details
  }
}
