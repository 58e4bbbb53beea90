/*
 * Shows a warning with one link, whose text and action depend on whether a known device is merely
 * missing. If so, the link starts or stops a scan; otherwise, with Bluetooth disabled in the
 * settings or no device known, it leads to the device settings. As an observer it follows the
 * manager's status, so the link changes while a scan runs.
 */
import { observer } from 'mobx-react-lite'

import { Alert, TextLink } from '@/components'
import { BleManagerState, useBleManager } from '@/devices'
import { useTranslation } from '@/i18n'
import { useSettings } from '@/settings'
import { useTheme } from '@/theme'

interface BleConnectAlertProps {
  isKnown: boolean
  onPressSettings: () => void
}

/** What the user can do when no device gives readings. */
export const BleConnectAlert = observer(({ isKnown, onPressSettings }: BleConnectAlertProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const manager = useBleManager()
  const { bluetoothEnabled } = useSettings().settings.app

  const isMissing = bluetoothEnabled && isKnown
  // A scan counts only while the link is about scanning, or the link to the settings would turn
  // gray as well.
  const isScanning = isMissing && manager.bleManagerStatus === BleManagerState.SCANNING
  // The gray link can still be pressed, and then ends the scan.
  const scan = () => (isScanning ? manager.stopScan() : manager.scanForDevices())
  const texts = isMissing
    ? ({
        title: 'screens.ble-input-field.device-not-found',
        subtitle: 'screens.ble-input-field.try-turning-on',
        link: isScanning ? 'screens.bluetooth.scanning-for-devices' : 'screens.bluetooth.scan-for-devices',
      } as const)
    : ({
        title: bluetoothEnabled
          ? 'screens.ble-input-field.trouble-connecting-device'
          : 'screens.ble-input-field.bluetooth-must-be-enabled',
        subtitle: 'screens.ble-input-field.manage-within-settings',
        link: 'screens.ble-input-field.manage-devices',
      } as const)

  return (
    <Alert
      content={
        <TextLink
          style={applyStyle(`self-start py-2 ${isScanning ? 'text-grayscale-400' : ''}`)}
          onPress={isMissing ? scan : onPressSettings}
        >
          {t(texts.link)}
        </TextLink>
      }
      style={applyStyle('mt-2')}
      subtitle={t(texts.subtitle)}
      title={t(texts.title)}
      type="warning"
    />
  )
})
