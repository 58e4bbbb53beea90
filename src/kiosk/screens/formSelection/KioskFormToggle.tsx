import { memo, type ReactNode } from 'react'
import { View } from 'react-native'

import { Dialog, SwitchMark, Touchable } from '@/components'
import { useTheme } from '@/theme'

interface KioskFormToggleProps {
  title: string
  enabled: boolean
  /** Stands before the switch. */
  renderRightElement?: ReactNode
  onPressToggle: () => void
}

/** A form with a switch, which moves when its caller changes `enabled`. */
export const KioskFormToggle = memo(function KioskFormToggle({
  title,
  enabled,
  renderRightElement,
  onPressToggle,
}: KioskFormToggleProps) {
  const { applyStyle } = useTheme()
  return (
    <View style={applyStyle('flex-row items-center gap-3 min-h-14 px-4 py-1 bg-accent-800')}>
      <Touchable
        aria-checked={enabled}
        role="switch"
        style={applyStyle('flex-1 min-h-11 justify-center')}
        onPress={onPressToggle}
      >
        <Dialog>{title}</Dialog>
      </Touchable>
      {renderRightElement}
      {/* For fingers alone: everybody else has the title. */}
      <Touchable
        accessible={false}
        aria-hidden
        focusable={false}
        hitSlop={applyStyle('inset-2')}
        onPress={onPressToggle}
      >
        <SwitchMark isOn={enabled} />
      </Touchable>
    </View>
  )
})
