import { IUserService, type LoginAction } from '@/api'

import { getDeviceInfo } from './getDeviceInfo'

/** Whether the server has taken a step of the sign-in whose answer was lost. False as long as it can't be asked. */
export async function isStepDone(type: LoginAction['type']) {
  const { deviceId, browser, operatingSystem } = await getDeviceInfo()
  const steps = await IUserService.getLoginActions(deviceId, browser, operatingSystem).catch(() => null)
  return steps?.every((step) => step.type !== type) ?? false
}
