import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useRef } from 'react'

import { BleManagerState, useBleManager } from '@/devices'
import { useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import { useSettings } from '@/settings'
import { useTheme } from '@/theme'

import { useFormState } from '../../values'
import { BleConnectAlert } from './BleConnectAlert'
import type { FieldInputProps } from './contract'
import { TypedInput } from './TypedInput'

/** A field that a measuring device fills in. */
export const BleInputField = observer((input: FieldInputProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { bluetoothEnabled } = useSettings().settings.app
  const manager = useBleManager()
  const { bleManagerIsStarted: isStarted, bleManagerStatus: status } = manager

  const kind = input.field.properties['bluetooth-device-bluetooth-input'] ?? ''
  const names = manager.getDeviceName(kind).deviceName ?? []
  const isConnected = manager.getConnectedDevicesByType(names).length > 0
  const isKnown = manager.getKnownDevicesByType(names).length > 0

  const findDevice = useEffectEvent(() => {
    if (isStarted && isKnown && !isConnected) void manager.scanForDevices()
  })
  useEffect(() => findDevice(), [isStarted])

  useNewReadings(input, manager.fieldOutput[kind])

  const statusKey = () => {
    if (!bluetoothEnabled) return 'ble-setting-not-enabled'
    if (status === BleManagerState.PERMISSION_DENIED) return 'ble-permissions'
    if (status === BleManagerState.OFF) return 'ble-off'
    if (!isStarted) return 'loading'
    if (isConnected) return 'connected'
    if (!isKnown) return 'no-known'
    return status === BleManagerState.SCANNING ? 'scanning' : 'not-connected'
  }

  return (
    <>
      <TypedInput
        readOnly
        input={input}
        inputStyle={applyStyle('text-grayscale-100 text-base md:text-xl')}
        placeholder={t(`screens.ble-input-field.${statusKey()}`)}
        rightIcon="bluetooth"
      />
      <BleConnectAlert
        isConnected={isConnected}
        isKnown={isKnown}
        onPressSettings={() => navigation.navigate('Bluetooth')}
      />
    </>
  )
})

/** Takes what is measured from now on. What a device measured before may have been of somebody else. */
function useNewReadings({ path, readOnly, onChange }: FieldInputProps, reading: string | undefined) {
  const form = useFormState()
  const manager = useBleManager()
  const isFirst = useRef(true)

  const take = useEffectEvent((text: string) => {
    if (readOnly) return
    // Devices repeat themselves until the reading is steady.
    form.keepTyped(path, text, () => onChange(text))
    form.endTyping(path)
  })
  const forget = useEffectEvent(() => manager.clearFieldOutput())
  useEffect(() => {
    if (isFirst.current) forget()
    else if (reading) take(reading)
    isFirst.current = false
  }, [reading])
}
