/*
 * Shows what is known of one measuring device and offers the single action that fits its state.
 * The route brings only an id and a name; connection, status and signal come from the manager's
 * own list, so they follow the device while the screen is open. The screen and its button observe
 * that state, while the rows between them get finished texts. Connecting, disconnecting and
 * forgetting all go through the shared manager.
 */
import { observer } from 'mobx-react-lite'
import { ScrollView, View } from 'react-native'

import { Dialog, Divider, firstPress, H3, ScreenContainer, Touchable } from '@/components'
import { BleDevice, getSupportedDevices, useBleManager } from '@/devices'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { useTheme } from '@/theme'

/** One measuring device, and the way to connect or to forget it. */
export const BluetoothDeviceScreen = observer(({ route }: ScreenProps<'BluetoothDevice'>) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { bleDevices } = useBleManager()
  const { id, name } = route.params.device
  // One that has been forgotten and is out of reach is listed no more.
  const device = bleDevices.find((listed) => listed.id === id) ?? new BleDevice({ id, name })
  // Looked up by name, not by id. When nothing is found, manufacturer and type are undefined, and
  // their rows show the subheading alone.
  const supported = getSupportedDevices(name)
  // Stands in only while the device has no status of its own: `device.status` wins in the row
  // below.
  const state = device.connected ? t('screens.bluetooth.connected') : t('screens.bluetooth.not-connected')

  return (
    <ScreenContainer contentStyle={applyStyle('gap-4 p-4')} screenName={device.title} showBackButton>
      <ScrollView>
        <H3 role="heading">{t('screens.bluetooth.about')}</H3>
        <View style={applyStyle('gap-3 py-4 rounded-md bg-accent-700')}>
          <DeviceDetails subheading={device.title} />
          <Divider />
          <DeviceDetails subheading={t('screens.bluetooth.equipment-id')} value={id} />
          <DeviceDetails subheading={t('screens.bluetooth.model-name')} value={name} />
          <DeviceDetails subheading={t('screens.bluetooth.manufacturer')} value={supported?.deviceManufacturer} />
          <DeviceDetails subheading={t('screens.bluetooth.type')} value={supported?.deviceType} />
          <DeviceDetails subheading={t('screens.bluetooth.status')} value={device.status ?? state} />
          <DeviceDetails
            subheading={t('screens.bluetooth.signal-strength')}
            value={t(`screens.bluetooth.${device.signal}`)}
          />
        </View>
        <NextStep device={device} />
      </ScrollView>
    </ScreenContainer>
  )
})

/**
 * Needs no observer: the screen reads the device and hands over plain strings.
 */
const DeviceDetails = ({ subheading, value }: { subheading: string; value?: string | undefined }) => {
  const { applyStyle } = useTheme()
  return (
    <View style={applyStyle('flex-row justify-between gap-4 px-4')}>
      <Dialog style={applyStyle('text-grayscale-200')}>{subheading}</Dialog>
      {value && (
        <Dialog numberOfLines={1} style={applyStyle('flex-shrink text-grayscale-400')}>
          {value}
        </Dialog>
      )}
    </View>
  )
}

/**
 * A device that is neither connected nor known can be connected. One that is either of these can
 * be forgotten, so a known device out of reach still offers the way to remove it.
 */
const NextStep = observer(({ device }: { device: BleDevice }) => {
  const { t } = useTranslation()
  const manager = useBleManager()
  if (!device.connected && !device.known) {
    return (
      <DeviceButton
        color="text-brand-500"
        text={t('screens.bluetooth.connect')}
        onPress={() => void manager.connectToDevice(device)}
      />
    )
  }
  // Looks at the connection when pressed, not when drawn. A connected device goes through
  // `disconnectFromDevice`, even if it is known as well; `removeKnownDevice` is called directly
  // only when there is no connection to end.
  const forget = () =>
    device.connected ? void manager.disconnectFromDevice(device) : manager.removeKnownDevice(device)
  return <DeviceButton color="text-danger-400" text={t('screens.bluetooth.forget-this-device')} onPress={forget} />
})

const DeviceButton = ({ color, text, onPress }: { color: string; text: string; onPress: () => void }) => {
  const { applyStyle } = useTheme()
  return (
    <Touchable style={applyStyle('items-center py-3')} onPress={firstPress(onPress)}>
      <Dialog style={applyStyle(color)}>{text}</Dialog>
    </Touchable>
  )
}
