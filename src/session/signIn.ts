import { track } from '@/analytics'
import { type ApplicationDetails, IUserService, kelvoraAPI, type LoginAction, type LoginResult } from '@/api'
import { device } from '@/platform/device'
import { accountStorage, type AccountType, type ProfileCredentials, type SavedAccount } from '@/storage'

import { hasPin, isSSOLike } from './AccountsStore'
import {
  clearProfileTokens,
  getProfileCredentialsFromKeychain,
  removeProfileCredentialsFromKeychain,
  saveProfileCredentialsInKeychain,
  updateProfileCredentialsInKeychain,
} from './credentials'
import { getDeviceInfo } from './getDeviceInfo'
import type { SessionParts } from './SessionParts'
import { failure } from './ServerSession'
import type { SignOut } from './signOut'
import { connectTo, setCookie } from './siteConnection'
import { takeQuickLoginAway } from './takeQuickLoginAway'

/**
 * The steps that the server still wants, none of them when the list is empty. False when nobody was signed in: the
 * server named no user, or a newer sign-in or a sign-out took this one's place. Everything else that goes wrong rejects.
 */
export type SignInResult = readonly LoginAction[] | false

/**
 * The ways to sign in. Each ends with the account saved and the server's steps in `loginActions`; `isAuthed` turns true
 * once those are done. Whoever else was signed in is signed out first.
 */
export interface SignIn {
  /** Without `rememberMe` nothing of the account is saved, and what was saved of it goes. */
  loginWithPassword: (
    username: string,
    password: string,
    rememberMe?: boolean,
    /** The account had a PIN in a former app. */
    formerPin?: string,
  ) => Promise<SignInResult>
  /** Against what is saved of the account. It rejects unless the user has been online with it on this device. */
  offlineLoginWithPassword: (
    username: string,
    password: string,
    account: SavedAccount,
    credentials: ProfileCredentials,
  ) => Promise<SignInResult>
  loginWithMagicLink: (server: string, site: string, linkToken: string) => Promise<SignInResult>
  loginWithOAuth: (server: string, site: string, code: string, state: string) => Promise<SignInResult>
  /** With the session that a single sign-on page has left in the cookies. `account` is the one that it renews. */
  loginWithSSO: (sessionToken: string, account: Pick<SavedAccount, 'id'>, rememberMe?: boolean) => Promise<SignInResult>
  /** As `loginWithSSO`, for servers from version 2024.15.1 on. */
  newLoginWithSSO: (
    sessionToken: string,
    account: Pick<SavedAccount, 'id'>,
    rememberMe?: boolean,
  ) => Promise<SignInResult>
  persistentLogin: (
    username: string,
    sessionToken: string | undefined,
    persistentToken: string | undefined,
    suppliedDeviceId?: string,
  ) => Promise<SignInResult>
  /** With what the device keeps of the account, for a person whom it has recognised. */
  loginWithStored: (account: SavedAccount) => Promise<SignInResult>
}

/** The name of a user whom the server doesn't name after a single sign-on. Nobody knows whether two are the same. */
const UNNAMED = ' '

const describeSite = (details: ApplicationDetails | null) => ({
  active: true,
  url: kelvoraAPI.kelvoraAPIUrl,
  applicationName: details?.applicationName || kelvoraAPI.site,
  kelvoraVersion: details?.buildNumber?.toString(),
  terms: details?.terms,
  timezoneOffset: details?.timezoneOffset ?? 0,
  preferredDateFormat: details?.preferredDateFormat,
})

type Site = ReturnType<typeof describeSite>

export function createSignIn(parts: SessionParts, { logout }: SignOut) {
  const { accounts, offline, session, storage, user } = parts

  /** Otherwise the entries that wait in one user's store would go to the server as another's. */
  async function leaveOthers(username?: string, url = kelvoraAPI.kelvoraAPIUrl) {
    const { server, site } = kelvoraAPI
    const { currentAccount } = accounts
    if (currentAccount?.username === username && currentAccount?.url === url) {
      session.setIsAuthed(false)
      offline.setIsAuthedOffline(false)
    } else if (session.isAuthed || storage.storage) {
      await logout()
      kelvoraAPI.setServer(server)
      kelvoraAPI.setSite(site)
    }
  }

  /** From the server's answer to the session in the cookies: the one order in which everything is written. */
  async function enter(
    ask: () => Promise<LoginResult | null>,
    event: Record<string, unknown> | null,
    save: (site: Site, result: LoginResult) => Promise<unknown>,
  ): Promise<SignInResult> {
    const isNewest = session.startAttempt()
    const result = await offline.whileOnline(ask())
    if (!result || !isNewest()) return false

    const loginActions = result.loginActions ?? []
    user.populateUser(result)
    offline.setUser(result)
    if (event) track('User Logged In', event)
    session.setLoginActions(loginActions)
    const details = await offline.whileOnline(session.fetchApplicationDetails())
    if (!isNewest()) return false

    // The token may have been renewed with each answer.
    await save(describeSite(details), result)
    if (!isNewest()) return false
    await setCookie(kelvoraAPI.server, 'JSESSIONID', kelvoraAPI.sessionToken)
    return loginActions
  }

  /** A saved account stays what it is, unless what it signs in with from now on is no password. */
  function accountFor(id: number, username: string, type: AccountType, site: Site): SavedAccount {
    const saved = accounts.getAccountById(id)
    const keepsType = saved && (isSSOLike(saved) || !isSSOLike({ type }))
    return { id, type: keepsType ? saved.type : type, username, ...site }
  }

  /** Saves the account and what it signs in with. What else was saved of it, like its PIN, stays. */
  async function remember(account: SavedAccount, secret: string, fields: Partial<ProfileCredentials> = {}) {
    const { id, type, url, username } = account
    const entry = { url, username, sessionToken: kelvoraAPI.sessionToken, ...fields }
    const isKnown = accounts.updateAccount(id, account)
    if (!isKnown) accounts.addAccount(account)
    if (isKnown && (await updateProfileCredentialsInKeychain(id, entry, secret))) return
    // A phone restored from a backup knows the account, but not its PIN.
    const saved = accounts.getAccountById(id)
    if (saved && hasPin(saved) && !fields.pinCode) takeQuickLoginAway(parts, saved)
    // Nobody else may come in by it before its user has chosen a PIN or a fingerprint. A former app's user has done so.
    const passwordRequired = type !== 'persistent'
    await saveProfileCredentialsInKeychain(id, { passwordRequired, ...entry }, secret)
  }

  async function forget(account: SavedAccount) {
    accounts.removeAccount(account.id)
    accounts.setCurrentAccount({ ...account, type: 'session' })
    await removeProfileCredentialsFromKeychain(account.id)
  }

  const enterWithPassword = (username: string, password: string, rememberMe: boolean, formerPin?: string) =>
    enter(
      () => session.passwordLogin(username, password),
      { loginType: accounts.currentAccount?.type ?? 'password', toggledRememberMe: rememberMe },
      (site, result) => {
        const id = accounts.idFor(username, result.user.username)
        const account = accountFor(id, username, formerPin ? 'pinLogin' : 'password', site)
        if (!rememberMe) return forget(account)
        if (!formerPin) return remember(account, password)
        const guarded = { ...account, biometricEnabled: false, pinEnabled: true }
        return remember(guarded, password, { pinCode: formerPin, wrongPins: 0 })
      },
    )

  async function enterWithToken(
    username: string,
    sessionToken: string | undefined,
    persistentToken: string | undefined,
    suppliedDeviceId: string | undefined,
  ) {
    if (!username || !sessionToken || !persistentToken) return false
    const deviceId = suppliedDeviceId || (await persistentDeviceId(username))
    return enter(
      async () => {
        const result = await session.persistentLogin(deviceId, persistentToken)
        if (!result) throw failure('AppException', 'NoPermissionsException')
        return result
      },
      { loginType: accounts.currentAccount?.type ?? 'SSO' },
      (site, result) => {
        const id = accounts.idFor(username, result.user.username)
        const account = accountFor(id, username, suppliedDeviceId ? 'persistent' : 'SSO', site)
        const tokens = { persistentToken, sessionToken, ...(suppliedDeviceId && { suppliedDeviceId }) }
        return remember(account, sessionToken, tokens)
      },
    )
  }

  async function enterWithPageSession(
    sessionToken: string,
    renewed: Pick<SavedAccount, 'id'>,
    rememberMe: boolean,
    ask: () => Promise<LoginResult | null>,
  ) {
    if (!sessionToken) return false
    // The page may have signed in on the session that is held. Signing out whoever had it must not end it.
    if (sessionToken === kelvoraAPI.sessionToken) kelvoraAPI.setSessionToken('')
    await leaveOthers()
    return enter(
      async () => {
        const result = await ask()
        if (!result) await clearProfileTokens(renewed.id)
        return result
      },
      null,
      async (site, result) => {
        const { username } = result.user
        const id = username ? accounts.idFor(username) : renewed.id
        const account = accountFor(id, username || UNNAMED, 'SSO', site)
        if (rememberMe) await remember(account, sessionToken, { passwordRequired: true, persistentToken: '' })
        else accounts.setCurrentAccount(account)
      },
    )
  }

  /** Each account has one secret that signs it in again. */
  const enterAgain = (account: SavedAccount, { username, password = '', ...tokens }: ProfileCredentials) =>
    isSSOLike(account)
      ? enterWithToken(username, tokens.sessionToken, tokens.persistentToken, tokens.suppliedDeviceId)
      : enterWithPassword(username, password, true)

  const signIn: SignIn = {
    async loginWithPassword(username, password, rememberMe = false, formerPin) {
      await leaveOthers(username)
      return enterWithPassword(username, password, rememberMe, formerPin)
    },

    async offlineLoginWithPassword(username, password, account, credentials) {
      if (!username || !password || username !== credentials.username || password !== credentials.password) {
        throw failure('KelvoraException', 'IncorrectUsernamePasswordException')
      }
      const accountStore = accountStorage(account.id)
      const offlineUser = accountStore.get('settings')?.offlineUser
      if (!offlineUser?.user) throw failure('KelvoraException', 'NotOkayResponse')

      await leaveOthers(account.username, account.url)
      session.startAttempt()
      // The copy was made when every step was done. Only terms can ask to be accepted again without a server.
      const loginActions = offlineUser.loginActions?.filter(({ type }) => type === 'termsdocumentloginaction') ?? []
      // Whatever session is held may lack a second factor. When the connection returns, the account signs in anew.
      kelvoraAPI.setSessionToken('')
      user.populateUser(offlineUser)
      offline.setUser(offlineUser)
      storage.setStorage(accountStore)
      session.setLoginActions(loginActions)
      accounts.switchAccount(account.id)
      return loginActions
    },

    async loginWithMagicLink(server, site, linkToken) {
      await leaveOthers()
      return enter(
        () => session.magicLinkLogin(server, site, linkToken),
        { loginType: 'magicLink', toggledRememberMe: false },
        (facts, { user: { username } }) =>
          remember(accountFor(accounts.idFor(username), username, 'password', facts), linkToken),
      )
    },

    async loginWithOAuth(server, site, code, state) {
      await leaveOthers()
      return enter(
        () => session.oAuthLogin(server, site, code, state),
        { loginType: 'oauth', toggledRememberMe: false },
        (facts, { user: { username } }) =>
          remember({ id: accounts.idFor(username), type: 'oAuth', username, ...facts }, code, { persistentToken: '' }),
      )
    },

    loginWithSSO: (sessionToken, account, rememberMe = false) =>
      enterWithPageSession(sessionToken, account, rememberMe, async () => {
        const result = await session.ssoLogin(sessionToken)
        const details = result && (await IUserService.isLoggedIn())
        return result && { ...result, user: details?.user ?? result.user }
      }),

    newLoginWithSSO: (sessionToken, account, rememberMe = false) =>
      enterWithPageSession(sessionToken, account, rememberMe, async () => {
        kelvoraAPI.setSessionToken(sessionToken)
        const signedIn = (await IUserService.isLoggedIn())?.user
        if (!signedIn) return null
        const { deviceId, browser, operatingSystem } = await getDeviceInfo()
        const loginActions = (await IUserService.getLoginActions(deviceId, browser, operatingSystem)) ?? []
        // The permissions come with the full record, which is fetched once the steps are done.
        return { user: signedIn, permissions: [], loginActions, isAdmin: false, isAthlete: false, isCoach: false }
      }),

    async persistentLogin(username, sessionToken, persistentToken, suppliedDeviceId) {
      await leaveOthers(username)
      return enterWithToken(username, sessionToken, persistentToken, suppliedDeviceId)
    },

    async loginWithStored(account) {
      const stored = await getProfileCredentialsFromKeychain(account.id)
      if (!stored) return false
      // Whatever site was asked last: a secret goes to its own.
      connectTo(account.url)
      await leaveOthers(stored.username)
      return enterAgain(account, stored)
    },
  }

  return {
    signIn,
    /** Signs the same user in once more while they go on working. */
    enterAgain,
  }
}

/** How the server knows this installation and its user. */
export const persistentDeviceId = async (username: string) =>
  `${device.appName}-${kelvoraAPI.server}-${username}-${await device.uniqueId()}`
