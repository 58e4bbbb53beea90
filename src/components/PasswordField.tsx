import { useState } from 'react'

import { useTheme } from '@/theme'

import { LabeledInput } from './LabeledInput'
import { PasswordInput } from './PasswordInput'

interface PasswordFieldProps extends Pick<
  Parameters<typeof PasswordInput>[0],
  'autoFocus' | 'inputRef' | 'onChangeText' | 'onSubmitEditing' | 'returnKeyType' | 'submitBehavior' | 'testID'
> {
  label: string
  value: string
  /** Shown once something was typed and the field left: who looks at the rules first has done nothing wrong. */
  problem: string | undefined
}

/** A password with its label, of those that are typed to change one. */
export const PasswordField = ({ label, problem, ...input }: PasswordFieldProps) => {
  const { applyStyle } = useTheme()
  const [isTyped, setIsTyped] = useState(false)
  const [isTouched, setIsTouched] = useState(false)
  if (input.value && !isTyped) setIsTyped(true)
  return (
    <LabeledInput error={isTouched ? problem : undefined} label={label} style={applyStyle('mt-4')}>
      <PasswordInput {...input} onBlur={() => setIsTouched(isTyped)} />
    </LabeledInput>
  )
}
