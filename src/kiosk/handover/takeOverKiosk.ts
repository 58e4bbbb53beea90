import { when } from 'mobx'

import { FormType, inTime, kelvoraAPI } from '@/api'
import { hasPin, type KioskMigrationPayload, readKioskCredentials, removeKioskCredentials } from '@/session'
import type { WhileWanted } from '@/state'

import type { KioskParts } from '../KioskParts'

/** Milliseconds. */
const LONGEST_WAIT = 60_000

/** Right after a sign-in they are still on their way. */
async function findEventForms({ forms }: KioskParts) {
  if (forms.allEventForms.length > 0) return forms.allEventForms
  forms.fetchForms(FormType.EVENT)
  await inTime(
    when(() => !forms.isEventRefreshing),
    LONGEST_WAIT,
    'the server',
  )
  if (forms.eventFailure) throw forms.eventFailure
  return forms.allEventForms
}

/** False when there is one that this device could not keep. A sign-in with the former app's password has kept it already. */
async function takePin({ accounts, auth }: KioskParts, payload: KioskMigrationPayload) {
  const { pinCode } = await readKioskCredentials(payload)
  const account = accounts.currentAccount
  if (!pinCode || !account || hasPin(account)) return true
  return auth.setupPinLogin(account, pinCode)
}

/** The former kiosk's devices are connected as soon as they are switched on, now or when the app is opened again. */
function takeDevices(
  { measuring, settings }: KioskParts,
  { bluetoothEnabled, devices = [] }: NonNullable<KioskMigrationPayload['bleModel']>,
) {
  for (const { id, name } of devices) measuring.addKnownDevice({ id, name })
  if (!bluetoothEnabled) return
  settings.setSetting('bluetoothEnabled', true)
  void measuring.initBleManager()
}

/**
 * Makes this device the kiosk that the former app was. When something fails the former app's credentials are still there,
 * and all of it can be done once more. Nobody's device becomes a kiosk after they have given up.
 */
export async function takeOverKiosk(parts: KioskParts, payload: KioskMigrationPayload, whileWanted: WhileWanted) {
  const { settings } = parts
  const { athleteSelectionView: view, hiddenForms = [] } = payload.settings ?? {}
  const hidden = new Set(hiddenForms.map(Number))
  const forms = await whileWanted(kelvoraAPI.forOwner(findEventForms(parts)))
  const offered = forms.filter(({ id }) => !hidden.has(id))
  const isPinKept = await whileWanted(takePin(parts, payload))
  settings.setMultipleSettings({
    account: { kioskFormIds: offered.map(({ id }) => String(id)), kioskMode: true },
    app: { athleteSelectionFirst: false, ...(view && { displayListsAsGrid: view === 'tile' }) },
  })
  if (payload.bleModel) takeDevices(parts, payload.bleModel)
  if (isPinKept) await removeKioskCredentials(payload)
}
