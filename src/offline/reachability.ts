import { isForNobody, isServerAnswer, IUserService } from '@/api'
import { AppConfig } from '@/config'
import { http } from '@/platform/http'

const TIMEOUT = 20_000

/** Whether the device is on the internet: a network alone may lead nowhere, or to a page that wants a sign-in. */
export async function isInternetReachable() {
  try {
    const { status } = await http.send({
      origin: AppConfig.connectivityCheckOrigin,
      path: '/',
      method: 'GET',
      headers: { 'Cache-Control': 'no-cache', Pragma: 'no-cache', Expires: '0' },
      withCredentials: false,
      timeout: TIMEOUT,
    })
    return status === 200
  } catch {
    return false
  }
}

/** Whether the organisation's server answers, if only to say that the session has ended. */
export async function isServerReachable() {
  try {
    await IUserService.ping()
    return true
  } catch (error) {
    // Whoever comes next wants to know, too, and is connected to no server yet.
    return isForNobody(error) ? isInternetReachable() : isServerAnswer(error)
  }
}
