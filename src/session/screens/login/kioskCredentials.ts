import { formatUrl, logFailure } from '@/api'
import { device } from '@/platform/device'
import { kelvoraModule } from '@/platform/native-module'
import type { ProfileCredentials } from '@/storage'

import { getSharedCredentialsFromKeychain } from '../../credentials'
import type { KioskMigrationPayload } from '../../formerApps'

type FormerCredentials = Partial<Pick<ProfileCredentials, 'password' | 'pinCode' | 'url' | 'username'>>

async function read({ app, userId }: KioskMigrationPayload): Promise<FormerCredentials | null> {
  if (device.platform !== 'android') return getSharedCredentialsFromKeychain(userId)
  try {
    return app ? await kelvoraModule.getCredentials(app) : null
  } catch (error) {
    logFailure('Error fetching credentials', error)
    return null
  }
}

/**
 * What the former kiosk app keeps for the user whom a link names. Anybody can write a link, and it could send the
 * password to a site of its own: `isForLink` tells whether the app kept it for just this user and site. Without that
 * the person has to look at the form and send it; what was kept for others is left alone.
 */
export async function readKioskCredentials(payload: KioskMigrationPayload) {
  const { password = '', pinCode = '', url, username } = (await read(payload)) ?? {}
  const isOtherSite = url && formatUrl(url).toLowerCase() !== formatUrl(payload.URL).toLowerCase()
  if (isOtherSite || (username && username !== payload.username)) return { isForLink: false, password: '', pinCode: '' }
  return { isForLink: Boolean(url && username), password, pinCode }
}
