import {
  askOn,
  type Connection,
  DeviceType,
  inTime,
  isEmptyAnswer,
  ISnsAppEndpointService,
  kelvoraAPI,
  logFailure,
} from '@/api'
import { device } from '@/platform/device'
import { notifications } from '@/platform/notifications'
import { push } from '@/platform/push'
import { defaultStorage } from '@/storage'

/** Android shows the server's messages here, as app.config.ts says. */
const CHANNEL = { id: 'kelvora', name: 'Kelvora' }

function silenceFormerOwner() {
  defaultStorage.set('isPushMuted', true)
  notifications.removeChannel(CHANNEL.id).catch((error: unknown) => logFailure('[PUSH]', error))
}

async function giveTokenUp() {
  if (!defaultStorage.get('isPushMuted')) return
  await push.giveUpToken()
  defaultStorage.remove('isPushMuted')
}

/** `at` has the session of whoever had the device: others may be signed in by now. */
async function deregister(at: Connection) {
  const token = await push.token()
  await askOn(at, () => ISnsAppEndpointService.deregisterDevice(token))
}

/** Whom the server reaches on this device: one account on one server at a time. */
export class PushStore {
  /** Site address and user name of whoever the device is registered for, or is about to be. */
  private owner: string | null = null
  /** What takes the device from somebody, one after the other: a late one would take the next owner's token away. */
  private newestRelease = Promise.resolve()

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
      else if (isWanted() && (await this.register(owner, isWanted))) return
    } catch (error) {
      logFailure('[PUSH]', error)
    }
    // The next sign-in tries again.
    if (isWanted()) this.owner = null
  }

  /**
   * Before a sign-out, and before a team gets the device. One without push service, or with a server that doesn't answer,
   * can be left all the same: it shows no messages from now on, until it is registered again.
   */
  async releaseDevice(isOnline: boolean, at = kelvoraAPI.copy()) {
    this.owner = null
    silenceFormerOwner()
    if (isOnline) {
      await this.inTurn(() => inTime(deregister(at), 5000, 'the push service')).catch((error: unknown) =>
        logFailure('[PUSH]', error),
      )
    }
    this.forgetFormerOwner().catch((error: unknown) => logFailure('[PUSH]', error))
  }

  /**
   * Gives up the token by which the server reached whoever has signed out, unless that has been done. A server that
   * couldn't be told learns of it from the push service.
   */
  forgetFormerOwner() {
    return this.inTurn(giveTokenUp)
  }

  private inTurn(release: () => Promise<void>) {
    this.newestRelease = this.newestRelease.then(release, release)
    return this.newestRelease
  }

  private async register(owner: string, isWanted: () => boolean) {
    // Somebody whose session has ended hasn't signed out, and another server would go on sending to their token.
    if (defaultStorage.get('pushOwner') !== owner) silenceFormerOwner()
    await this.forgetFormerOwner()
    const token = await push.token()
    // Whoever had the device before gets no more messages here.
    await ISnsAppEndpointService.deregisterDevice(token)
    if (!isWanted()) return false
    defaultStorage.set('pushOwner', owner)
    notifications.createChannel(CHANNEL).catch((error: unknown) => logFailure('[PUSH]', error))
    const type = device.platform === 'ios' ? DeviceType.iOS : DeviceType.Android
    return isEmptyAnswer(await ISnsAppEndpointService.registerDevice(token, type))
  }
}
