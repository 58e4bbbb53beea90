import type { DeviceInfo } from '@/api'
import { device } from '@/platform/device'

/** What the server is told of the device at every sign-in. */
export const getDeviceInfo = async (): Promise<DeviceInfo> => ({
  deviceId: await device.uniqueId(),
  browser: 'qpxapp',
  operatingSystem: device.platform,
})
