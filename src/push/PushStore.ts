import { DeviceType, inTime, isEmptyAnswer, ISnsAppEndpointService, logFailure } from '@/api'
import { device } from '@/platform/device'
import { notifications } from '@/platform/notifications'
import { push } from '@/platform/push'
import { defaultStorage } from '@/storage'

/** Whom the server reaches on this device: one account on one server at a time. */
export class PushStore {
  /** Site address and user name of whoever the device is registered for, or is about to be. */
  private owner: string | null = null

  /** Registers the device for an account, unless it is registered for that one already. */
  async registerDevice({ url, username }: { url: string; username: string }) {
    const owner = `${url}~${username}`
    if (this.owner === owner) return
    this.owner = owner
    // Nobody has to answer the system's question at once, nor does the server: they may have signed out meanwhile.
    const isWanted = () => this.owner === owner
    try {
      const isAllowed = await push.requestPermission()
      if (!isAllowed) console.info('[PUSH]: no permissions')
      const token = isAllowed && (await push.token())
      if (token && isWanted() && (await registerForPushNotifications(token, isWanted))) {
        notifications
          .createChannel({ id: 'kelvora', name: 'Kelvora' })
          .catch((error: unknown) => logFailure('[PUSH]', error))
        return
      }
    } catch (error) {
      logFailure('[PUSH]', error)
    }
    // The next sign-in tries again.
    if (isWanted()) this.owner = null
  }

  /**
   * Before a sign-out. A device without push service, or with a server that doesn't answer, can be left all the same:
   * until the next sign-in it shows no messages.
   */
  async releaseDevice(isOnline: boolean) {
    this.owner = null
    defaultStorage.set('isPushMuted', true)
    if (!isOnline) return
    const released = push.token().then((token) => ISnsAppEndpointService.deregisterDevice(token))
    try {
      await inTime(released, 5000, 'the push service')
    } catch (error) {
      logFailure('[PUSH]', error)
    }
  }
}

async function registerForPushNotifications(token: string, isWanted: () => boolean) {
  // Whoever had the device before gets no more messages here.
  await ISnsAppEndpointService.deregisterDevice(token)
  if (!isWanted()) return false
  defaultStorage.remove('isPushMuted')
  const type = device.platform === 'ios' ? DeviceType.iOS : DeviceType.Android
  return isEmptyAnswer(await ISnsAppEndpointService.registerDevice(token, type))
}
