import { useEffect, useState } from 'react'

import { asText, useFormState } from '../../values'
import type { FieldInputProps } from './contract'

type TypedField = Pick<FieldInputProps, 'path' | 'value' | 'onChange'>

/**
 * For inputs that are typed in. The text reaches the form shortly after editing has ended, and at once when the entry
 * is saved or left, or when the input goes away. Until then only the input itself is drawn for a key.
 */
export function useTypedText({ path, value, onChange }: TypedField, toValue = (text: string) => text) {
  const form = useFormState()
  const [typed, setTyped] = useState<string | null>(null)
  useEffect(() => () => form.writeTyped(path), [form, path])

  return {
    value: typed ?? asText(value),
    onChangeText(text: string) {
      setTyped(text)
      const next = toValue(text)
      const write = () => {
        setTyped(null)
        onChange(next)
      }
      form.keepTyped(path, text, write, next)
    },
    onBlur() {
      form.endTyping(path)
      // Whoever leaves a field empty is told when it is required.
      if (typed === null && !asText(value)) onChange('')
    },
  }
}
