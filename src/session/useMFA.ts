import { useState } from 'react'

import { type DeviceInfo, HierarchyOfTrust, IUserService, logFailure, type PhoneRecord } from '@/api'

import { isStepDone } from './isStepDone'

const CHANNELS = [HierarchyOfTrust.APP, HierarchyOfTrust.SMS, HierarchyOfTrust.EMAIL]

/** What the server does for a second factor, while a sign-in waits for it. */
const multiFactor = {
  /** The channels that the site allows, the strictest first. */
  fetchMFAOptions: async () => {
    const leastStrict = Number(await IUserService.getLeastStrictAvailableMfaCommPreference())
    return CHANNELS.slice(0, CHANNELS.findIndex((channel) => channel === leastStrict) + 1)
  },

  selectMFAChannel: (channel: HierarchyOfTrust) => IUserService.selectMfaSetupCommunicationChannel(channel),

  /** Has a code sent over the chosen channel. */
  initiateMFA: (isFirstTry = false) => IUserService.initiateMultiFactorAuthentication(isFirstTry),

  /** A token when the code is right. One-time codes travel as numbers, and backup codes may have letters. */
  verifyMFACode: (code: string, { deviceId, browser, operatingSystem }: DeviceInfo) =>
    IUserService.verifyMFA(deviceId, browser, operatingSystem, /\D/.test(code) ? code : Number(code)),

  fetchBackupCodes: async () => (await IUserService.getBackupCodesDuringSetup()) ?? [],

  /** The token counts once. When an answer was lost, the server may have finished the set-up all the same. */
  finalizeMFASetup: async (channel: HierarchyOfTrust, token: string) => {
    try {
      await IUserService.finalizeMfaSetup(channel, token)
    } catch (error) {
      if (!(await isStepDone('mfasetuploginaction', error))) throw error
    }
  },

  /** The address or number that the server would send codes to, as far as it shows it. */
  fetchObfuscatedDetails: async (channel: HierarchyOfTrust) => {
    const details = await IUserService.getUsersObfuscatedEmailAndPhoneNumber()
    return (channel === HierarchyOfTrust.EMAIL ? details?.email : details?.number) || null
  },

  /** Without a new address or number it confirms those that the server has. False when it didn't work. */
  updateMFAContactDetails: async (emailAddress?: string, number?: PhoneRecord) => {
    try {
      await IUserService.mfaSetupUpdateCredentials(emailAddress, number)
      return true
    } catch (error) {
      logFailure('[MFA]', error)
      return false
    }
  },
}

/** Each screen that asks for it has an authenticator key of its own. */
export function useMFA() {
  const [authenticatorKey, setAuthenticatorKey] = useState<string | null>(null)
  const fetchAuthenticatorKey = async () =>
    setAuthenticatorKey((await IUserService.getMultiFactorKeyForCurrentUser()) || null)
  return { ...multiFactor, authenticatorKey, fetchAuthenticatorKey }
}
