import { formatUrl, logFailure } from '@/api'
import { device } from '@/platform/device'
import { kelvoraModule } from '@/platform/native-module'
import type { ProfileCredentials } from '@/storage'

import { getSharedCredentialsFromKeychain, removeSharedCredentialsFromKeychain } from './credentials'
import type { KioskMigrationPayload } from './formerApps'
import { isPin } from './pinTries'

type FormerCredentials = Partial<Pick<ProfileCredentials, 'password' | 'pinCode' | 'url' | 'username'>>

const NOTHING = { isForLink: false, password: '', pinCode: '' }

async function read({ app, userId }: KioskMigrationPayload): Promise<FormerCredentials | null> {
  if (device.platform !== 'android') return getSharedCredentialsFromKeychain(userId)
  try {
    return app ? await kelvoraModule.getCredentials(app) : null
  } catch (error) {
    logFailure('Error fetching credentials', error)
    return null
  }
}

function isForOthers({ url, username }: FormerCredentials, payload: KioskMigrationPayload) {
  const isOtherSite = url && formatUrl(url).toLowerCase() !== formatUrl(payload.URL).toLowerCase()
  return Boolean(isOtherSite || (username && username !== payload.username))
}

/**
 * What the former kiosk app keeps for the user whom a link names. Anybody can write a link, and it could send the
 * password to a site of its own: `isForLink` tells whether the app kept it for just this user and site. Without that
 * the person has to look at the form and send it; what was kept for others is left alone.
 */
export async function readKioskCredentials(payload: KioskMigrationPayload) {
  const kept = await read(payload)
  if (!kept || isForOthers(kept, payload)) return NOTHING
  const { password = '', pinCode = '', url, username } = kept
  return { isForLink: Boolean(url && username), password, pinCode: isPin(pinCode) ? pinCode : '' }
}

/** Once this app has taken everything over. */
export async function removeKioskCredentials(payload: KioskMigrationPayload) {
  const kept = await read(payload)
  if (!kept || isForOthers(kept, payload)) return
  if (device.platform !== 'android') await removeSharedCredentialsFromKeychain(payload.userId)
  else if (payload.app) await kelvoraModule.removeCredentials(payload.app)
}
