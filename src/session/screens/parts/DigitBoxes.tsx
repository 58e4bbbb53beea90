import { useIsFocused } from '@react-navigation/native'
import { type Dispatch, type SetStateAction, useEffect, useRef } from 'react'
import { type TextInputInstance, View } from 'react-native'

import { DigitInput } from '@/components'
import { styled, useTheme } from '@/theme'

const Row = styled(View, 'flex-row justify-center gap-3')

/** As many empty boxes as the code has digits. */
export const noDigits = (length: number): readonly string[] => Array.from({ length }, () => '')

interface DigitBoxesProps {
  /** What screen readers say, with the number of the box. */
  label: string
  /** Begins the test ids, which end in the number of the box. */
  name: string
  digits: readonly string[]
  setDigits: Dispatch<SetStateAction<readonly string[]>>
  hasError?: boolean
  readOnly?: boolean
  isSecret?: boolean
}

/** A code that is typed digit by digit, or pasted into the first box. Empty boxes take the focus. */
export const DigitBoxes = ({ label, name, digits, setDigits, hasError, readOnly, isSecret }: DigitBoxesProps) => {
  const { applyStyle } = useTheme()
  const boxes = useRef<(TextInputInstance | null)[]>([])
  const isFocused = useIsFocused()
  const isEmpty = digits.every((digit) => !digit)

  useEffect(() => {
    if (isEmpty && isFocused && !readOnly) boxes.current[0]?.focus()
  }, [isEmpty, isFocused, readOnly])

  const type = (index: number, text: string) => {
    const typed = text.replaceAll(/\D/g, '')
    if (index === 0 && typed.length === digits.length) {
      setDigits(Array.from(typed))
      return
    }
    setDigits((current) => current.with(index, typed[0] ?? ''))
    if (typed) boxes.current[index + 1]?.focus()
  }

  return (
    <Row>
      {digits.map((digit, index) => (
        <DigitInput
          // oxlint-disable-next-line react/no-array-index-key -- the boxes never change places
          key={index}
          aria-label={`${label} ${index + 1}`}
          autoComplete={isSecret ? 'off' : 'one-time-code'}
          hasError={hasError}
          inputRef={(box) => {
            boxes.current[index] = box
          }}
          maxLength={index === 0 ? digits.length : 1}
          readOnly={readOnly}
          secureTextEntry={isSecret}
          style={applyStyle('flex-shrink min-w-0')}
          testID={`${name}${index + 1}`}
          value={digit}
          onChangeText={(text) => type(index, text)}
          onFocus={() => digit && setDigits((current) => current.with(index, ''))}
          onKeyPress={({ nativeEvent }) => {
            if (nativeEvent.key === 'Backspace' && !digit) boxes.current[index - 1]?.focus()
          }}
        />
      ))}
    </Row>
  )
}
