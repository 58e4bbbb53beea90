import { Switch, View } from 'react-native'

import { device } from '@/platform/device'
import { useTheme } from '@/theme'

interface SwitchMarkProps {
  isOn: boolean
  disabled?: boolean | undefined
}

/** The toolkit's switch as a picture: the row around it takes the presses and speaks for it. */
export const SwitchMark = ({ isOn, disabled = false }: SwitchMarkProps) => {
  const { getColor } = useTheme()
  const offColor = getColor('bg-grayscale-200')
  const thumbColor = getColor('bg-accent-900')
  // Only iOS dims a disabled switch that has colours of its own.
  const opacity = disabled && device.platform !== 'ios' ? 0.5 : 1
  const onlyInBrowsers: object = { activeThumbColor: thumbColor }
  return (
    <View aria-hidden style={{ opacity, pointerEvents: 'none' }}>
      <Switch
        // A browser's switch would take the keyboard's focus.
        disabled={disabled || device.platform === 'web'}
        ios_backgroundColor={offColor}
        style={device.platform === 'ios' && { transform: [{ scale: 0.7 }] }}
        thumbColor={thumbColor}
        trackColor={{ false: offColor, true: getColor('bg-brand-500') }}
        value={isOn}
        {...onlyInBrowsers}
      />
    </View>
  )
}
