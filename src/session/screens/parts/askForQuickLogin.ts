/*
 * Shows a dialog with the ways to guard a password and resolves with the value of the button
 * pressed. The sensor is looked up first, because its result decides whether a second button
 * stands between PIN and cancel.
 */
import type { Translate } from '@/i18n'
import { logFailure } from '@/api'
import { biometrics, type BiometryType } from '@/platform/biometrics'
import { dialogs } from '@/platform/dialogs'

import { biometryName } from '../../quickLogin'

export type QuickLoginChoice = 'pin' | 'biometrics' | 'none'

async function findSensor(): Promise<BiometryType | null> {
  try {
    return await biometrics.available()
  } catch (error) {
    // A failed lookup counts as no sensor, so the PIN can still be offered.
    logFailure('[AUTH]', error)
    return null
  }
}

/** Asks what is to guard the password that has just been saved on this device. */
export async function askForQuickLogin(t: Translate): Promise<QuickLoginChoice> {
  const sensor = await findSensor()
  return new Promise((resolve) => {
    const choice = (text: string, value: QuickLoginChoice) => ({ text, onPress: () => resolve(value) })
    dialogs.alert(t('screens.login.modal-title'), t('screens.login.modal-description'), [
      choice(t('screens.login.pin'), 'pin'),
      ...(sensor ? [choice(biometryName(sensor), 'biometrics')] : []),
      { ...choice(t('screens.login.cancel'), 'none'), style: 'cancel' },
    ])
  })
}
