import { type ComponentProps, createContext, use } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'

import { Body, HTMLRenderer } from '@/components'
import { useTheme } from '@/theme'

/** Where links to a part of the form's instructions lead. */
export const JumpContext = createContext<NonNullable<ComponentProps<typeof HTMLRenderer>['onJump']>>(() => {})

interface FormInstructionsProps {
  /** May hold HTML. */
  instructions: string
  style?: StyleProp<ViewStyle>
}

const MARKUP = /[<&]/

export const FormInstructions = ({ instructions, style }: FormInstructionsProps) => {
  const { applyStyle } = useTheme()
  const onJump = use(JumpContext)
  return (
    <View style={[applyStyle('mb-2'), style]}>
      {/* Most instructions are plain, and reading HTML takes longer than drawing the rest of a field. */}
      {MARKUP.test(instructions) ? <HTMLRenderer source={instructions} onJump={onJump} /> : <Body>{instructions}</Body>}
    </View>
  )
}
