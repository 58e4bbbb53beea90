import { observer } from 'mobx-react-lite'

import { LabeledInput, TextArea, type TextAreaProps } from '@/components'
import { useTheme } from '@/theme'

interface ProfileTextProps extends TextAreaProps {
  label: string
  error?: string | undefined
  value: string | undefined
  onChangeText: (text: string) => void
}

/** One line of an account that is typed, with a way to empty it. */
export const ProfileText = observer(({ label, error, value: given, onChangeText, ...input }: ProfileTextProps) => {
  const { applyStyle } = useTheme()
  // Addresses come as the server has them, where an empty line can be null.
  const value = given ?? ''
  const canBeCleared = value !== '' && !input.readOnly
  return (
    <LabeledInput error={error} label={label} style={applyStyle('py-2')}>
      <TextArea
        {...input}
        {...(canBeCleared && { rightIcon: 'close-circle', rightIconOnPress: () => onChangeText('') })}
        showRightIconOnFocus
        value={value}
        onChangeText={onChangeText}
      />
    </LabeledInput>
  )
})
