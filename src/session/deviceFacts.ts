import { type DeviceInfo, formatUrl, logFailure } from '@/api'
import { cookies } from '@/platform/cookies'
import { device } from '@/platform/device'

/** What the server is told of the device at every sign-in. */
export const getDeviceInfo = async (): Promise<DeviceInfo> => ({
  deviceId: await device.uniqueId(),
  browser: 'qpxapp',
  operatingSystem: device.platform,
})

/** Sets a cookie of a server for the pages that the app shows; tells whether it is set. */
export async function setCookie(server: string, name: string, value: string) {
  try {
    return await cookies.set(formatUrl(server, true), name, value)
  } catch (error) {
    logFailure('[COOKIES]', error)
    return false
  }
}

/** "https://host/site?x=1" is ["host", "site"]; an address without a site has an empty one. */
export function splitServerUrl(url: string): [host: string, site: string] {
  const [host = '', site = ''] = formatUrl(url).split('/')
  return [host, site.split('?')[0] ?? '']
}
