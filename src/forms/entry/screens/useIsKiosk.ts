import { useUser } from '@/session'
import { useSettings } from '@/settings'

/** Whether a coach has handed the device to the team. */
export function useIsKiosk() {
  const { settings } = useSettings()
  const user = useUser()
  return settings.account.kioskMode && user.userTypeCheck() === 'coach'
}
