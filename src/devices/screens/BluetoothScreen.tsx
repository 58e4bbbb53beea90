/*
 * Brings together the switch for Bluetooth, a notice of what stands in its way, and the devices
 * found so far. All of it hangs on the manager's observable state: devices and the scan button
 * appear once the manager has started, while the notice follows its status. The parts read the
 * manager themselves as observers, so a change reaches them without props being handed down.
 */
import { observer } from 'mobx-react-lite'
import { ScrollView } from 'react-native'

import { Alert, Button, ScreenContainer, TextLink } from '@/components'
import { BleManagerState, useBleManager } from '@/devices'
import { useTranslation } from '@/i18n'
import { links } from '@/platform/links'
import { useTheme } from '@/theme'

import { BluetoothSwitch } from './bluetooth/BluetoothSwitch'
import { DeviceSection } from './bluetooth/DeviceSection'

/** Where users connect measuring devices. */
export const BluetoothScreen = observer(() => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { bleManagerIsStarted } = useBleManager()
  return (
    <ScreenContainer contentStyle={applyStyle('gap-4 p-4')} screenName={t('screens.bluetooth.title')} showBackButton>
      <ScrollView>
        <BluetoothSwitch />
        <WhatIsMissing />
        {bleManagerIsStarted && <Devices />}
      </ScrollView>
    </ScreenContainer>
  )
})

/**
 * Stands outside the check for a started manager, so that it can also explain why there is no
 * list. A radio that is off gets a warning, a refused permission gets a link to the system's
 * settings, and other states show nothing.
 */
const WhatIsMissing = observer(() => {
  const { t } = useTranslation()
  const { bleManagerStatus } = useBleManager()
  if (bleManagerStatus === BleManagerState.OFF) {
    return <Alert title={t('screens.ble-input-field.ble-off')} type="warning" />
  }
  if (bleManagerStatus !== BleManagerState.PERMISSION_DENIED) return null
  return (
    <Alert
      // Who has refused twice isn't asked again by the phone.
      content={
        <TextLink onPress={() => void links.openSettings()}>{t('screens.app-preferences.system-settings')}</TextLink>
      }
      subtitle={t('screens.ble-input-field.ble-setting-not-enabled')}
      title={t('screens.ble-input-field.ble-permissions')}
      type="danger"
    />
  )
})

const Devices = observer(() => {
  const { t } = useTranslation()
  const { bleDevices } = useBleManager()
  // Connection is looked at first, and `known` only divides the rest, so a device stands in just
  // one section: one that is connected and known appears under the connected ones alone. The hint
  // about scales stays until a connected device is a scale, and so it also shows when nothing is
  // connected.
  const connected = bleDevices.filter((device) => device.connected)
  const others = bleDevices.filter((device) => !device.connected)
  return (
    <>
      {!connected.some(({ isScale }) => isScale) && (
        <Alert
          subtitle={t('screens.bluetooth.pairing-scales-message')}
          title={t('screens.bluetooth.pairing-scales-title')}
          type="info"
        />
      )}
      <DeviceSection
        devices={connected}
        emptyMessage={t('screens.bluetooth.no-connected-devices')}
        title={t('screens.bluetooth.connected')}
      />
      <DeviceSection
        devices={others.filter(({ known }) => known)}
        emptyMessage={t('screens.bluetooth.no-known-devices')}
        title={t('screens.bluetooth.known-devices')}
      />
      <DeviceSection
        devices={others.filter(({ known }) => !known)}
        emptyMessage={t('screens.bluetooth.no-other-devices-found')}
        title={t('screens.bluetooth.other-devices')}
      />
      <ScanButton />
    </>
  )
})

/**
 * The manager's status decides both the label and what a press does, so the button also turns back
 * when a scan ends by itself.
 */
const ScanButton = observer(() => {
  const { t } = useTranslation()
  const manager = useBleManager()
  return manager.bleManagerStatus === BleManagerState.SCANNING ? (
    <Button type="secondary" onPress={() => manager.stopScan()}>
      {t('screens.bluetooth.scanning-for-devices')}
    </Button>
  ) : (
    <Button onPress={() => manager.scanForDevices()}>{t('screens.bluetooth.scan-for-devices')}</Button>
  )
})
