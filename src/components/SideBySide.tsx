import { Children, type PropsWithChildren } from 'react'
import { View } from 'react-native'

import { device } from '@/platform/device'
import { useTheme } from '@/theme'

/** Inputs that share a line. Large ones stand below each other: side by side, dates and times were cut off. */
export const SideBySide = ({ children }: PropsWithChildren) => {
  const { applyStyle, getSize } = useTheme()
  const side = [applyStyle('flex-1'), { minWidth: getSize('w-32') * device.fontScale }]
  return (
    <View style={applyStyle('flex-row flex-wrap gap-4')}>
      {Children.map(children, (input) => (
        <View style={side}>{input}</View>
      ))}
    </View>
  )
}
