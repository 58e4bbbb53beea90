import { track } from '@/analytics'
import { IUserService, kelvoraAPI, logFailure, type LoginAction } from '@/api'
import { i18n } from '@/i18n'
import { biometrics, type BiometryType } from '@/platform/biometrics'
import { device } from '@/platform/device'
import type { ProfileCredentials, SavedAccount } from '@/storage'

import { hasDeviceTokens } from './AccountsStore'
import { isSSOLike } from './accountTypes'
import {
  addPersistentTokenToProfile,
  addPinCodeToProfile,
  findProfileCredentials,
  getProfileCredentialsFromKeychain,
  updateProfileCredentialsInKeychain,
} from './credentials'
import { getTranslatedErrorMessage } from './errorTexts'
import { isPin, pinPauseOf, triesAfter } from './pinTries'
import type { SessionParts } from './SessionParts'
import type { SignInResult } from './entrance'
import { persistentDeviceId, type SignIn } from './signIn'
import { dropQuickLogin } from './dropQuickLogin'

type Account = SavedAccount | null | undefined

type Remember = (account: SavedAccount, secret: string) => Promise<void>

/** Signing in to a saved account by PIN, fingerprint or face. Setting it up or taking it away never rejects. */
export interface QuickLogin {
  /**
   * Saves what the signed-in account signs in with, for a PIN, fingerprint or face to guard: also of an account that
   * wasn't to be remembered. One that signs in without a password needs none. Gives nothing when nobody is signed in.
   */
  keepAccount: (password?: string) => Promise<SavedAccount | null>
  /** False when it could not be saved, and while nobody is in. */
  setupPinLogin: (account: SavedAccount, pin: string) => Promise<boolean>
  /** Whether the PIN is right. Asks no server. Wrong ones are counted, and none is right during `pinPause`. */
  pinUnlock: (account: SavedAccount, pin: string) => Promise<boolean>
  /** As `pinUnlock`, and they count together: without a connection no server counts wrong passwords. */
  passwordUnlock: (account: SavedAccount, typed: { username: string; password: string }) => Promise<boolean>
  /**
   * Milliseconds until another PIN is compared; 0 unless too many wrong ones were entered. Rejects when the device can't
   * tell now: then no PIN is wrong.
   */
  pinPause: (account: SavedAccount) => Promise<number>
  /** The account asks for its password from now on. */
  disablePinLogin: (account: SavedAccount) => Promise<boolean>
  /** The stored password isn't used any more without asking for it. */
  disableRememberMe: (account: Account) => Promise<boolean>
  setupBiometricLogin: (account: Account) => Promise<boolean>
  /** False when the person wasn't recognised; then like every sign-in. */
  biometricLogin: (account: Account) => Promise<SignInResult>
  /** Whether the device recognises the person, for an account that has something to sign in with. Rejects as `pinPause`. */
  biometricUnlock: (account: Account) => Promise<boolean>
  /** Whether the device recognises the person: on one that a team shares, many know the code that unlocks it. */
  biometricsCheck: (account: Account) => Promise<boolean>
  disableBiometricLogin: (account: Account) => Promise<void>
  /** Lets an account without a password sign in again without its provider, where the server allows that. */
  setupPersistentToken: (username: string | undefined) => Promise<void>
  /** Accepts the terms among these steps unseen. For tests alone: a consent is the person's own. */
  skipAuthLoginActions: (loginActions: readonly LoginAction[]) => Promise<void>
}

const NAMES: Readonly<Record<BiometryType, string>> =
  device.platform === 'ios'
    ? { face: 'Face ID', fingerprint: 'Touch ID', iris: 'Optic ID' }
    : { face: 'Face', fingerprint: 'Fingerprint', iris: 'Iris' }

/** What people know the device's sensor by. */
export const biometryName = (type: BiometryType) => NAMES[type]

/** The type of the sensor that recognised the person, else null. */
async function recognise(takesDeviceCode = true) {
  try {
    const type = await biometrics.available()
    if (!type) return null
    const isRecognised = await biometrics.prompt(
      `Confirm ${biometryName(type)}`,
      i18n.t('screens.login.cancel'),
      takesDeviceCode,
    )
    return isRecognised ? type : null
  } catch (error) {
    logFailure('[AUTH]', error)
    return null
  }
}

/** Compares with what is stored. Wrong tries are counted, and none is right during a pause. */
async function unlock({ id }: SavedAccount, matches: (stored: ProfileCredentials) => boolean) {
  let isRight = false
  await updateProfileCredentialsInKeychain(id, (stored) => {
    if (pinPauseOf(stored) > 0) return {}
    isRight = matches(stored)
    return triesAfter(stored, isRight)
  })
  return isRight
}

export function createQuickLogin(parts: SessionParts, signIn: SignIn, remember: Remember): QuickLogin {
  const { accounts, offline, session } = parts

  const quickLogin: QuickLogin = {
    async keepAccount(password = '') {
      const account = accounts.currentAccount
      if (!account) return null
      await remember(
        { ...account, active: true, type: account.type === 'session' ? 'password' : account.type },
        // As at the sign-in of somebody who is remembered: without a secret the PIN would open nothing offline.
        isSSOLike(account) ? kelvoraAPI.sessionToken : password,
      )
      await quickLogin.setupPersistentToken(account.username)
      return accounts.getAccountById(account.id) ?? null
    },

    async setupPinLogin(account, pin) {
      // Steps of the sign-in may still be left.
      const isIn =
        !session.isUnattended && (session.isAuthed || offline.isAuthedOffline || session.loginActions !== null)
      if (!isIn || !isPin(pin) || !(await addPinCodeToProfile(account.id, pin))) return false
      accounts.guardWith('pinLogin', account)
      track('PIN Setup')
      return true
    },

    pinUnlock: (account, pin) => unlock(account, ({ pinCode }) => Boolean(pinCode) && pinCode === pin),

    passwordUnlock: (account, { username, password }) =>
      unlock(account, (stored) => Boolean(password) && stored.password === password && stored.username === username),

    async pinPause(account) {
      const stored = await findProfileCredentials(account.id)
      return stored ? pinPauseOf(stored) : 0
    },

    disablePinLogin: (account) => dropQuickLogin(parts, account, { pinCode: '' }),

    disableRememberMe: (account) =>
      updateProfileCredentialsInKeychain(account?.id, { passwordRequired: true, persistentToken: '' }),

    async setupBiometricLogin(account) {
      const type = account && (await recognise())
      if (!type) return false
      track('Biometric Setup', { faceIDSetup: type === 'face', fingerPrintSetup: type === 'fingerprint' })
      accounts.guardWith('biometricLogin', account)
      return true
    },

    biometricLogin: async (account) => {
      const isWanted = session.watchAttempts()
      const isRecognised = await quickLogin.biometricUnlock(account)
      return account && isRecognised && isWanted() ? signIn.loginWithStored(account) : false
    },

    async biometricUnlock(account) {
      const stored = account ? await findProfileCredentials(account.id) : null
      return stored !== null && (await recognise()) !== null
    },

    biometricsCheck: async (account) => Boolean(account) && (await recognise(false)) !== null,

    async disableBiometricLogin(account) {
      if (account) await dropQuickLogin(parts, account)
    },

    async setupPersistentToken(username) {
      const account = accounts.currentAccount
      if (!username || !account || !isSSOLike(account) || !hasDeviceTokens(account)) return
      const stored = await getProfileCredentialsFromKeychain(account.id)
      const isSaved = accounts.getAccountById(account.id) !== undefined
      if (!stored?.sessionToken || stored.persistentToken || !isSaved) return
      try {
        const deviceId = stored.suppliedDeviceId || (await persistentDeviceId(username))
        const token = await IUserService.registerDevice(deviceId, device.deviceName, device.appName)
        if (token) await addPersistentTokenToProfile(account.id, token)
      } catch (error) {
        console.warn(`Error while trying to gain persistent token: ${getTranslatedErrorMessage(error)}`)
      }
    },

    async skipAuthLoginActions(loginActions) {
      const terms = loginActions.filter((action) => action.type === 'termsdocumentloginaction')
      if (terms.length === 0) return
      await Promise.all(terms.map(({ value }) => IUserService.acceptTermsDocument(value.username, value.documentId)))
      session.clearLoginActionOfType('termsdocumentloginaction')
    },
  }
  return quickLogin
}
