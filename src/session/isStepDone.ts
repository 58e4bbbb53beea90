import { isForNobody, IUserService, type LoginAction } from '@/api'

import { getDeviceInfo } from './getDeviceInfo'

/**
 * Whether the server has taken a step of the sign-in, whose answer may have been lost by a `failure`. False as long as it
 * can't be asked, and for somebody who has left: the server would tell of the next person.
 */
export async function isStepDone(type: LoginAction['type'], failure?: unknown) {
  if (isForNobody(failure)) return false
  const { deviceId, browser, operatingSystem } = await getDeviceInfo()
  const steps = await IUserService.getLoginActions(deviceId, browser, operatingSystem).catch(() => null)
  return steps?.every((step) => step.type !== type) ?? false
}
