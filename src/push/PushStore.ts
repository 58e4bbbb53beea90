import { DeviceType, ISnsAppEndpointService, logFailure } from '@/api'
import { device } from '@/platform/device'
import { notifications } from '@/platform/notifications'
import { push } from '@/platform/push'

/** The server says "done" with an empty answer; a record or text says what went wrong. */
const isEmpty = (reply: unknown) => Object.keys(Object(reply ?? '')).length === 0

/** Whom the server reaches on this device: one account on one server at a time. */
export class PushStore {
  /** Site address and user name, once the server has taken the device for them. */
  private registeredFor: string | null = null

  /** Registers the device for an account, unless it is registered for that one already. */
  async registerDevice(account: { url: string; username: string }) {
    const owner = `${account.url}~${account.username}`
    if (this.registeredFor === owner) return
    try {
      if (!(await push.requestPermission())) {
        console.info('[PUSH]: no permissions')
        return
      }
      const type = device.platform === 'ios' ? DeviceType.iOS : DeviceType.Android
      if (!(await this.registerForPushNotifications(await push.token(), type))) return
      this.registeredFor = owner
      await notifications.createChannel({ id: 'kelvora', name: 'Kelvora' })
    } catch (error) {
      logFailure('[PUSH]', error)
    }
  }

  /** Before a sign-out. A device without push service, or without a connection, can be left all the same. */
  async releaseDevice() {
    try {
      await this.deregisterPushNotifications(await push.token())
    } catch (error) {
      logFailure('[PUSH]', error)
    }
  }

  async registerForPushNotifications(token: string, type: DeviceType) {
    await this.deregisterPushNotifications(token)
    return isEmpty(await ISnsAppEndpointService.registerDevice(token, type))
  }

  async deregisterPushNotifications(token: string) {
    this.registeredFor = null
    return isEmpty(await ISnsAppEndpointService.deregisterDevice(token))
  }
}
