import Scheduler from 'react-native-background-fetch'

import type { BackgroundFetch } from './contract'

export * from './contract'

/** Minutes, the least that the system allows. */
const INTERVAL = 15

export const backgroundFetch: BackgroundFetch = {
  async configure({ onFetch, onTimeout }) {
    await Scheduler.configure(
      { minimumFetchInterval: INTERVAL, startOnBoot: false, stopOnTerminate: true },
      onFetch,
      onTimeout,
    ).catch((refusal: unknown) => {
      // Also when the user has switched it off, which `status` tells.
      if (Object(refusal).code !== 'configure') throw refusal
    })
  },
  finish: (taskId) => Scheduler.finish(taskId),
  async status() {
    const status = await Scheduler.status()
    if (status === Scheduler.STATUS_RESTRICTED) return 'restricted'
    return status === Scheduler.STATUS_DENIED ? 'denied' : 'available'
  },
}
