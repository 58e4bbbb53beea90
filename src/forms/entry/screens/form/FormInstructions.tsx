import type { ComponentProps } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'

import { Body, HTMLRenderer } from '@/components'
import { useTheme } from '@/theme'

interface FormInstructionsProps extends Omit<ComponentProps<typeof HTMLRenderer>, 'source'> {
  /** May hold HTML. */
  instructions: string
  style?: StyleProp<ViewStyle>
}

const MARKUP = /[<&]/

export const FormInstructions = ({ instructions, style, ...renderer }: FormInstructionsProps) => {
  const { applyStyle } = useTheme()
  return (
    <View style={[applyStyle('mb-2'), style]}>
      {/* Most instructions are plain, and reading HTML takes longer than drawing the rest of a field. */}
      {MARKUP.test(instructions) ? <HTMLRenderer source={instructions} {...renderer} /> : <Body>{instructions}</Body>}
    </View>
  )
}
