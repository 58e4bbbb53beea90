import {
  appFailure,
  askOn,
  type Connection,
  isSessionEnd,
  IUserService,
  kelvoraAPI,
  type LoginResult,
  rest6135,
  type UserRecord,
} from '@/api'
import { device } from '@/platform/device'
import { accountStorage, type AccountType, type ProfileCredentials, type SavedAccount } from '@/storage'

import { hasPin } from './AccountsStore'
import { isSSOLike } from './accountTypes'
import {
  clearProfileTokens,
  findProfileCredentials,
  getProfileCredentialsFromKeychain,
  hasLostCredentials,
  removeProfileCredentialsFromKeychain,
  saveProfileCredentialsInKeychain,
  updateProfileCredentialsInKeychain,
} from './credentials'
import type { Attempt, Entrance, Regained, SignInResult, Site } from './entrance'
import { getDeviceInfo } from './getDeviceInfo'
import type { SessionParts } from './SessionParts'
import { canWorkOffline, hasOnlyLink } from './wayIn'
import { connectBeside, connectTo } from './siteConnection'
import { isKioskAccount, requirePassword } from './dropQuickLogin'

/**
 * The ways to sign in. Each ends with the account saved and the server's steps in `loginActions`; `isAuthed` turns true
 * once those are done. Whoever is at work stays so unless the server lets somebody else in. Without a connection `at` which
 * to sign in it is the site that the app is connected to.
 */
export interface SignIn {
  /** Without `rememberMe` nothing of the account is saved, and what was saved of it goes. */
  loginWithPassword: (
    username: string,
    password: string,
    rememberMe?: boolean,
    options?: {
      at?: Connection
      /** The account had a PIN in a former app. */
      formerPin?: string | undefined
      regained?: Regained
      isKnownHere?: Attempt['isKnownHere']
    },
  ) => Promise<SignInResult>
  /** Against what is saved of the account. It rejects unless the user has been online with it on this device. */
  offlineLoginWithPassword: (
    username: string,
    password: string,
    account: SavedAccount,
    credentials: ProfileCredentials,
    regained?: Regained,
  ) => Promise<SignInResult>
  loginWithMagicLink: (server: string, site: string, linkToken: string) => Promise<SignInResult>
  loginWithOAuth: (server: string, site: string, code: string, state: string) => Promise<SignInResult>
  /** With the session that a single sign-on page has left in the cookies. `account` is the one that it renews. */
  loginWithSSO: (
    sessionToken: string,
    account: Pick<SavedAccount, 'id'>,
    rememberMe?: boolean,
    regained?: Regained,
  ) => Promise<SignInResult>
  /** As `loginWithSSO`, for servers from version 2024.15.1 on. */
  newLoginWithSSO: SignIn['loginWithSSO']
  persistentLogin: (
    username: string,
    sessionToken: string | undefined,
    persistentToken: string | undefined,
    suppliedDeviceId?: string,
    at?: Connection,
  ) => Promise<SignInResult>
  /** Nobody waits for the sign-in that is under way any more: whatever is still answered changes nothing. */
  abandonSignIn: () => void
  /** For a provider's page that is about to open. Whoever is at work at another site signs out. */
  connectForProvider: (at: Connection, regained: Regained) => Promise<void>
  /** Whether such a page has been opened, and nobody has signed in since. */
  awaitsProvider: () => boolean
  /**
   * With what the device keeps of the account, for a person whom it has recognised. While the server is down it rejects, and
   * `offlineLoginWithPassword` lets them in.
   */
  loginWithStored: (account: SavedAccount) => Promise<SignInResult>
}

/** The name of whoever the server doesn't name after a single sign-on. Several people can have it. */
const UNNAMED = ' '

interface Tokens {
  sessionToken?: string | undefined
  persistentToken?: string | undefined
  suppliedDeviceId?: string | undefined
}

/**
 * Each attempt has a connection of its own. The server tells people apart by their sessions, so a late answer to another
 * question could otherwise put somebody else's in the place of the one that is signing in.
 */
const connectAnew = () => connectBeside(kelvoraAPI.kelvoraAPIUrl)

/** Nobody proves who they are by a session that was open before: the one of whoever is at work ends first. */
async function hasOwnSession(at: Connection) {
  await IUserService.logout().catch((error: unknown) => {
    if (!isSessionEnd(error)) throw error
  })
  return Boolean((await askOn(at, () => IUserService.isLoggedIn()))?.user)
}

/** The permissions come with the full record, which is fetched once the steps are done. */
async function askWhoIsIn(at: Connection): Promise<LoginResult | null> {
  const user = (await askOn(at, () => IUserService.isLoggedIn()))?.user
  if (!user) return null
  const { deviceId, browser, operatingSystem } = await getDeviceInfo()
  const loginActions = await askOn(at, () => IUserService.getLoginActions(deviceId, browser, operatingSystem))
  const roles = { isAdmin: false, isAthlete: false, isCoach: false }
  return { user, permissions: [], loginActions: loginActions ?? [], ...roles }
}

async function resume(at: Connection) {
  const result = await askWhoIsIn(at)
  if (!result || result.loginActions?.length) return result
  // Whoever is at work already needs the permissions at once.
  const whole = await askOn(at, () => rest6135.AuthenticationService.getAuthenticatedLoginUser())
  return whole && { ...whole, loginActions: [] }
}

/**
 * Whoever has come by a link has nothing else yet that signs in: they may step back, and the system may end the app while
 * they look for a code in their mail. So the session that the link has begun goes on, as long as the server has it.
 */
async function goOn(at: Connection, sessionToken = '') {
  if (!sessionToken) return null
  at.setSessionToken(sessionToken)
  const result = await resume(at).catch((error: unknown) => (isSessionEnd(error) ? null : Promise.reject(error)))
  if (!result) at.setSessionToken('')
  return result
}

export function createSignIn(parts: SessionParts, entrance: Entrance) {
  const { accounts, session, storage } = parts
  const { abandonSignIn, connectForProvider, enter, enterOffline, findProviderPage } = entrance

  /**
   * The id of the account of whom the server has let in. Where another account has had that name, it is somebody else's
   * who can't sign in by it any more: their store waits for them, and everything that signs in goes.
   */
  async function claimId(owner: UserRecord, name = owner.username, openedId?: number) {
    const id = accounts.idFor(owner, name, openedId)
    const former = accounts.accounts.find(
      ({ id: otherId, url, username }) => otherId !== id && url === kelvoraAPI.kelvoraAPIUrl && username === name,
    )
    if (former && name !== UNNAMED && !accounts.isOwnedBy(former, owner, former.url, name)) {
      await removeProfileCredentialsFromKeychain(former.id)
      accounts.removeAccount(former.id)
    }
    return id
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
    const isKept = isKnown && (await updateProfileCredentialsInKeychain(id, entry, secret))
    // What the device doesn't give now stays as it is: with the PIN a kiosk would go.
    if (isKnown && !isKept && !(await hasLostCredentials(id))) return
    if (!isKept) {
      // Nobody else may come in by it before its user has chosen a PIN or a fingerprint. A former app's user has done so.
      const passwordRequired = type !== 'persistent'
      await saveProfileCredentialsInKeychain(id, { passwordRequired, ...entry }, secret)
    }
    // A phone restored from a backup knows the account, but not its PIN; a sign-out in the version before left it so, too.
    const saved = accounts.getAccountById(id)
    if (saved && hasPin(saved) && (await hasLostCredentials(id, 'pinCode'))) await requirePassword(parts, saved)
  }

  async function forget(account: SavedAccount) {
    accounts.removeAccount(account.id)
    accounts.clearActiveAccount()
    accounts.setCurrentAccount({ ...account, type: 'session' })
    await removeProfileCredentialsFromKeychain(account.id)
  }

  /** Nobody else is let in: the account's name may have been passed on, and at a provider's page anybody can sign in. */
  const forOwner = (account: SavedAccount, attempt: Attempt, name?: string): Attempt => ({
    ...attempt,
    ask: async () => {
      const result = await attempt.ask()
      if (!result || accounts.isOwnedBy(account, result.user, account.url, name)) return result
      throw appFailure('KelvoraException', { subType: 'IncorrectUsernamePasswordException' })
    },
  })

  const regain = (account: Regained, attempt: Attempt, name?: string): Attempt =>
    account === undefined
      ? attempt
      : {
          ...forOwner(account, attempt, name),
          save: async (site, result) => {
            await attempt.save(site, result)
            await requirePassword(parts, account, { pinCode: '' })
          },
        }

  const byPassword = (
    at: Connection,
    username: string,
    password: string,
    rememberMe: boolean,
    { formerPin, openedId }: { formerPin?: string | undefined; openedId?: number | undefined } = {},
  ): Attempt => ({
    at,
    ask: () => session.passwordLogin(at, username, password),
    event: { loginType: accounts.currentAccount?.type ?? 'password', toggledRememberMe: rememberMe },
    save: async (site, result) => {
      const id = await claimId(result.user, username, openedId)
      const account = accountFor(id, username, formerPin ? 'pinLogin' : 'password', site)
      // Nothing could guard a kiosk that isn't remembered.
      if (!rememberMe && !isKioskAccount(id)) return forget(account)
      if (!formerPin) return remember(account, password)
      const guarded = { ...account, biometricEnabled: false, pinEnabled: true }
      return remember(guarded, password, { pinCode: formerPin, wrongPins: 0 })
    },
  })

  const byToken = (at: Connection, username: string, tokens: Tokens, openedId?: number): Attempt => ({
    at,
    ask: async () => {
      const { persistentToken, sessionToken, suppliedDeviceId } = tokens
      if (!username || !sessionToken || !persistentToken) return null
      const deviceId = suppliedDeviceId || (await persistentDeviceId(username, at))
      const result = await session.persistentLogin(at, deviceId, persistentToken)
      if (!result) throw appFailure('AppException', { subType: 'NoPermissionsException' })
      return result
    },
    event: { loginType: accounts.currentAccount?.type ?? 'SSO' },
    save: async (site, result) => {
      const { persistentToken = '', sessionToken = '', suppliedDeviceId } = tokens
      const id = await claimId(result.user, username, openedId)
      const account = accountFor(id, username, suppliedDeviceId ? 'persistent' : 'SSO', site)
      const fields = { persistentToken, sessionToken, ...(suppliedDeviceId && { suppliedDeviceId }) }
      return remember(account, sessionToken, fields)
    },
  })

  /** With the session that a single sign-on page has left in the cookies. */
  async function enterWithPageSession(
    sessionToken: string,
    renewed: Pick<SavedAccount, 'id'>,
    rememberMe: boolean,
    regained: Regained,
    ask: (at: Connection) => Promise<LoginResult | null>,
  ) {
    if (!sessionToken) return false
    const at = connectAnew()
    at.setSessionToken(sessionToken)
    const attempt = regain(regained, {
      at,
      ask: () => ask(at),
      event: null,
      save: async (site, result) => {
        const username = result.user.username || UNNAMED
        // At the provider's page somebody else may have signed in than the one whose account it was to renew.
        const id = await claimId(result.user, username, renewed.id)
        const account = accountFor(id, username, 'SSO', site)
        if (rememberMe || isKioskAccount(id))
          return remember(account, sessionToken, { passwordRequired: true, persistentToken: '' })
        accounts.clearActiveAccount()
        return accounts.setCurrentAccount(account)
      },
    })
    return enter({
      ...attempt,
      ask: async () => {
        const result = await attempt.ask()
        const isAtWork = storage.storage !== null
        if (result && regained && isAtWork && !(await hasOwnSession(at))) return null
        // The page may have gone on with the session of whoever is at work: ending that one would end the new one.
        if (result) kelvoraAPI.setSessionToken('')
        else if (!regained) await clearProfileTokens(renewed.id)
        return result
      },
    })
  }

  /** Each account has one secret that signs it in again. It goes to the account's own site, whichever was asked last. */
  function enterAgain(account: SavedAccount, stored: ProfileCredentials, isRenewalWanted?: () => boolean) {
    const { username, password = '', sessionToken } = stored
    // A link is no password: the server would count it as a wrong one, and a few of those lock the account.
    const isByLink = hasOnlyLink(stored)
    const at = connectBeside(account.url)
    const usual = isSSOLike(account)
      ? byToken(at, username, stored, account.id)
      : byPassword(at, username, isByLink ? '' : password, true, { openedId: account.id })
    const ask = async () => (isByLink && (await goOn(at, sessionToken))) || usual.ask()
    const isKnownHere = async () => canWorkOffline(account)
    return enter(forOwner(account, { ...usual, ask, isKnownHere }, username), isRenewalWanted)
  }

  let followed: { answer: Promise<LoginResult | null>; at: Connection; linkToken: string } | null = null

  /** Servers take a link once. Whoever has stepped back before they were ever in goes on with what it has begun. */
  async function takeLink(at: Connection, linkToken: string) {
    for (const account of accounts.accounts) {
      const isBegun = account.url === at.kelvoraAPIUrl && !canWorkOffline(account)
      const stored = isBegun ? await getProfileCredentialsFromKeychain(account.id) : null
      const result = stored?.password === linkToken && (await goOn(at, stored.sessionToken))
      if (result) return result
    }
    return session.magicLinkLogin(at, linkToken)
  }

  /** Whoever gives up on a slow answer and follows the link again gets that one. */
  function follow(at: Connection, linkToken: string) {
    if (followed?.linkToken === linkToken && followed.at.kelvoraAPIUrl === at.kelvoraAPIUrl) return followed
    const begun = { answer: takeLink(at, linkToken), at, linkToken }
    const forgetUnless = (isSignedIn: boolean) => {
      if (!isSignedIn && followed === begun) followed = null
    }
    begun.answer.then(
      (result) => forgetUnless(result !== null),
      () => forgetUnless(false),
    )
    followed = begun
    return begun
  }

  const signIn: SignIn = {
    loginWithPassword(username, password, rememberMe = false, options = {}) {
      const { at = connectAnew(), formerPin, isKnownHere, regained } = options
      const attempt = byPassword(at, username, password, rememberMe, { formerPin, openedId: regained?.id })
      return enter(regain(regained, { ...attempt, isKnownHere }, username))
    },

    async offlineLoginWithPassword(username, password, account, credentials, regained) {
      if (!username || !password || username !== credentials.username || password !== credentials.password) {
        throw appFailure('KelvoraException', { subType: 'IncorrectUsernamePasswordException' })
      }
      const kept = accountStorage(account.id).get('settings')?.offlineUser
      if (!kept?.user) throw appFailure('KelvoraException', { subType: 'NotOkayResponse' })
      const loginActions = enterOffline(account, kept, username)
      if (regained) await requirePassword(parts, regained, { pinCode: '' })
      return loginActions
    },

    loginWithMagicLink(server, site, linkToken) {
      const { answer, at } = follow(connectBeside(`${server}/${site}`), linkToken)
      return enter({
        at,
        ask: () => answer,
        event: { loginType: 'magicLink', toggledRememberMe: false },
        save: async (facts, { user: owner }) => {
          followed = null
          const account = accountFor(await claimId(owner), owner.username, 'password', facts)
          // A link signs in once, and what is stored can do so again.
          const isUseless =
            (await hasLostCredentials(account.id, 'password')) ||
            hasOnlyLink(await getProfileCredentialsFromKeychain(account.id))
          return isUseless ? remember(account, linkToken, { linkToken }) : remember(account, '')
        },
      })
    },

    loginWithOAuth(server, site, code, state) {
      const at = connectAnew()
      const page = findProviderPage()
      // The provider's page has come back to the session that had asked for it.
      if (page) at.take(page.at)
      connectTo(`${server}/${site}`, at)
      const attempt: Attempt = {
        at,
        ask: () => session.oAuthLogin(at, code, state),
        event: { loginType: 'oauth', toggledRememberMe: false },
        save: async (facts, { user: owner }) => {
          const account: SavedAccount = { id: await claimId(owner), type: 'oAuth', username: owner.username, ...facts }
          return remember(account, code, { persistentToken: '' })
        },
      }
      return enter(regain(page?.regained, attempt))
    },

    loginWithSSO: (sessionToken, account, rememberMe = false, regained) =>
      enterWithPageSession(sessionToken, account, rememberMe, regained, async (at) => {
        const result = await session.ssoLogin(at)
        const details = result && (await askOn(at, () => IUserService.isLoggedIn()))
        return result && { ...result, user: details?.user ?? result.user }
      }),

    newLoginWithSSO: (sessionToken, account, rememberMe = false, regained) =>
      enterWithPageSession(sessionToken, account, rememberMe, regained, askWhoIsIn),

    persistentLogin: (username, sessionToken, persistentToken, suppliedDeviceId, at = connectAnew()) =>
      enter(byToken(at, username, { persistentToken, sessionToken, suppliedDeviceId })),

    abandonSignIn,
    connectForProvider,
    awaitsProvider: () => findProviderPage() !== null,

    async loginWithStored(account) {
      const isWanted = session.watchAttempts()
      const stored = await findProfileCredentials(account.id)
      return stored && isWanted() ? enterAgain(account, stored) : false
    },
  }

  return {
    signIn,
    remember,
    /** Signs the same user in once more while they go on working. */
    renew: enterAgain,
  }
}

/** How the server knows this installation and its user. */
export const persistentDeviceId = async (username: string, { server } = kelvoraAPI) =>
  `${device.appName}-${server}-${username}-${await device.uniqueId()}`
