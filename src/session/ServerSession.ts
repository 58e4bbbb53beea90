import {
  appFailure,
  type ApplicationDetails,
  askOn,
  type Connection,
  IApplicationService,
  isRefusal,
  IUserService,
  kelvoraAPI,
  logFailure,
  type LoginAction,
  type LoginProperties,
  type LoginResult,
  makeClientTimeString,
  makeIsoTimeString,
  performKelvoraRequest,
  readText,
  withTexts,
} from '@/api'
import { observeFields } from '@/state'

import { getDeviceInfo } from './getDeviceInfo'
import { oAuthReturnAddress } from './siteConnection'

const loginProperties = async (appName: string): Promise<LoginProperties> => ({
  appName,
  entryModule: 'kelvora',
  ...(await getDeviceInfo()),
  clientTime: makeIsoTimeString(),
})

/** Gives null for an answer that names no user. A user without permissions is refused. */
function accept(result: LoginResult | null | undefined) {
  if (!result?.user?.username) return null
  if (!result.permissions?.length) throw appFailure('AppException', { subType: 'NoPermissionsException' })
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
 * its answer; accounts, credentials and the signed-in user are the business of `useAuth`. Whoever isn't let in yet asks
 * `at` a connection of their own.
 */
export class ServerSession {
  /** The session is open and the server wants nothing more before it lets the user in. */
  isAuthed: boolean
  /**
   * It was renewed in the background, with what the device keeps. Nobody has shown yet who they are, so the sign-in screen
   * stays, and links wait behind it.
   */
  isUnattended = false
  /** What the server still wants, in its order; null when nobody is signing in. */
  loginActions: readonly LoginAction[] | null
  /** Of the site that was asked last, or of whoever is at work. */
  applicationDetails: ApplicationDetails | null = null
  /** Somebody signs in by hand, and the server hasn't answered yet. */
  isAttempted = false
  private attempts = 0

  constructor(isAuthed = false, loginActions: readonly LoginAction[] | null = null) {
    this.isAuthed = isAuthed
    this.loginActions = loginActions
    observeFields(this)
  }

  setIsAuthed = (isAuthed: boolean) => {
    this.isAuthed = isAuthed
  }

  setIsUnattended = (isUnattended: boolean) => {
    this.isUnattended = isUnattended
  }

  setLoginActions = (loginActions: readonly LoginAction[] | null) => {
    this.loginActions = loginActions
  }

  clearLoginActionOfType = (type: LoginAction['type']) => {
    this.loginActions = this.loginActions?.filter((action) => action.type !== type) ?? null
  }

  passwordLogin = async (at: Connection, username: string, password: string) => {
    if (!username || !password) throw appFailure('KelvoraException', { subType: 'IncorrectUsernamePasswordException' })
    const properties = await loginProperties(at.site)
    const accepted = accept(await askOn(at, () => IUserService.loginUser(username, password, properties)))
    if (!accepted) throw appFailure('AppException', { subType: 'NoPermissionsException' })
    return accepted
  }

  magicLinkLogin = async (at: Connection, linkToken: string) => {
    const properties = await loginProperties(at.site)
    return accept(await askOn(at, () => IUserService.loginUserAndRegisterIfNecessary(linkToken, properties)))
  }

  oAuthLogin = async (at: Connection, code: string, state: string) => {
    if (!code || !state) return null
    const body = { state: decodeURIComponent(state), code, loginProperties: await loginProperties(at.site) }
    const path = '/api/v2/user/oauthLoginUser'
    return accept(await askOn(at, () => performKelvoraRequest<LoginResult | null>(body, 'POST', path)))
  }

  ssoLogin = async (at: Connection) => {
    const properties = await loginProperties(at.site)
    return accept(await askOn(at, () => IUserService.completeSSOLogin(properties)))
  }

  persistentLogin = async (at: Connection, deviceId: string, deviceToken: string) => {
    const properties = await loginProperties(at.site)
    return accept(await askOn(at, () => IUserService.persistentUserLogin(deviceId, deviceToken, properties)))
  }

  fetchApplicationDetails = async (at = kelvoraAPI) => {
    const { connection, site } = at
    const reply = await askOn(at, () =>
      IApplicationService.getApplicationDescriptionMobile(makeClientTimeString(), site, true),
    )
    const details = reply ? withTexts(reply, SHOWN_TEXTS) : null
    // The sign-in form may have asked another site, whose answer comes once somebody is at work.
    const isWanted = at === kelvoraAPI || !this.isAuthed
    if (connection === at.connection && isWanted) this.setApplicationDetails(details)
    return details
  }

  /** "ssologinpagetype" for somebody who has to use single sign-on; nothing when the server can't be asked. */
  checkLoginType = async (username: string, at = kelvoraAPI) => {
    try {
      return (await askOn(at, () => IUserService.checkLoginType(username, false)))?.type
    } catch (error) {
      logFailure('[AUTH]', error)
      return undefined
    }
  }

  /** The site's single sign-on provider, with the address where it begins: in the app or in a browser of its own. */
  fetchSSOUrl = async (mobile = false, at = kelvoraAPI) => {
    const answer = await askOn(at, () => IUserService.getSsoProviderRedirects(false))
    const providers = Object.entries(answer ?? {})
    const [name] = providers[0] ?? []
    if (name === undefined) return null
    const url = providers.map(([, address]) => address).find((address) => address !== null)
    return { name, url: mobile ? url?.replace('=main', '=zuvapp') : url }
  }

  /** The address of the provider's page. */
  fetchOAuthUrlMobile = async (at = kelvoraAPI) => {
    const body = { redirectUrl: oAuthReturnAddress(at) }
    const path = '/api/v2/user/generateOAuthRedirectLink'
    return readText(await askOn(at, () => performKelvoraRequest(body, 'POST', path)))
  }

  /** Rejects unless the server has dealt with it. Its refusal says nothing, or people could find out who has an account. */
  sendForgotPassword = async (emailAddress: string, at = kelvoraAPI) => {
    try {
      await askOn(at, () => IUserService.sendPassword(emailAddress))
    } catch (error) {
      logFailure('[AUTH]', error)
      if (!isRefusal(error)) throw error
    }
  }

  /** Gives whether the sign-in by hand that begins now is still wanted: a newer one, a sign-out or `endAttempt` ends it. */
  startAttempt = () => {
    this.endAttempt()
    this.isAttempted = true
    return this.watchAttempts()
  }

  endAttempt = () => {
    this.attempts++
    this.isAttempted = false
  }

  /** Gives whether nobody has begun to sign in or out by hand since. */
  watchAttempts = () => {
    const { attempts } = this
    return () => attempts === this.attempts
  }

  endOnServer = async (at: Connection) => {
    try {
      await askOn(at, () => IUserService.logout())
    } catch (error) {
      logFailure('[AUTH]', error)
    }
  }

  /** On this device. The server is told by `endOnServer`. */
  close = () => {
    this.endAttempt()
    this.isAuthed = false
    this.isUnattended = false
    this.loginActions = null
    this.applicationDetails = null
  }

  setApplicationDetails = (details: ApplicationDetails | null) => {
    this.applicationDetails = details
  }
}
