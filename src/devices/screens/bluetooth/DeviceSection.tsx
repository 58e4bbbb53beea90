/*
 * Shows a titled group of Bluetooth devices, one row each, or a message if there are none. useStep
 * turns a device's state into the row's text, color and press handler, so the three can't
 * disagree. DeviceListItem calls it while an observer renders, then passes text and color on to
 * DeviceStatus and the handler through firstPress to the row.
 */
import { observer } from 'mobx-react-lite'
import { View } from 'react-native'

import { Body, firstPress, H3, Icon, ListItem } from '@/components'
import { type BleDevice, useBleManager } from '@/devices'
import { type TranslationKey, useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import { useTheme } from '@/theme'

interface DeviceSectionProps {
  devices: readonly BleDevice[]
  title: string
  /** In the place of devices. */
  emptyMessage: string
}

export const DeviceSection = ({ devices, title, emptyMessage }: DeviceSectionProps) => {
  const { applyStyle } = useTheme()
  return (
    <View style={applyStyle('gap-2')}>
      <H3 role="heading">{title}</H3>
      {devices.map((device) => (
        <DeviceListItem key={device.id} device={device} />
      ))}
      {devices.length === 0 && <Body>{emptyMessage}</Body>}
    </View>
  )
}

/** What a press on the row does, and how that is written. */
function useStep(device: BleDevice): { text: TranslationKey; color: string; onPress?: () => void } {
  const manager = useBleManager()
  // Comes before any look at the state, so a connected device can be forgotten whatever its state
  // says.
  if (device.connected) {
    return {
      text: 'screens.bluetooth.forget-device',
      color: 'text-danger-400',
      onPress: () => void manager.disconnectFromDevice(device),
    }
  }
  // Has no onPress, so the row starts no second attempt while one runs.
  if (device.state === 'connecting') return { text: 'screens.bluetooth.connecting', color: 'text-grayscale-400' }
  const onPress = () => void manager.connectToDevice(device)
  return device.state === 'couldnt-connect'
    ? { text: 'screens.bluetooth.couldnt-connect', color: 'text-grayscale-200', onPress }
    : { text: 'screens.bluetooth.connect', color: 'text-brand-500', onPress }
}

const DeviceListItem = observer(({ device }: { device: BleDevice }) => {
  const { t } = useTranslation()
  // firstPress wraps the handler anew on each render, but its time of the last press is shared by
  // all rows. After a press at 1000 ms, one at 1300 on another row is dropped, and so is one at
  // 1650, as dropped presses count too.
  const { color, onPress, text } = useStep(device)
  return (
    <ListItem
      aria-label={`${device.title}, ${t(text)}`}
      rightElement="custom"
      rightElementValue={<DeviceStatus color={color} device={device} text={t(text)} />}
      title={device.title}
      onPress={onPress && firstPress(onPress)}
    />
  )
})

/**
 * The text is hidden from screen readers because the row's label already contains it. The icon has
 * its own press, so the details open even while the row itself does nothing.
 */
const DeviceStatus = ({ device, color, text }: { device: BleDevice; color: string; text: string }) => {
  const { applyStyle, getColor } = useTheme()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  return (
    <View style={applyStyle('flex-row items-center gap-3')}>
      <Body aria-hidden style={applyStyle(`max-w-28 text-right ${color}`)}>
        {text}
      </Body>
      <Icon
        accessibilityLabel={`${t('screens.bluetooth.about')}: ${device.title}`}
        color={getColor('text-grayscale-400')}
        name="information-outline"
        onPress={() => navigation.navigate('BluetoothDevice', { device })}
      />
    </View>
  )
}
