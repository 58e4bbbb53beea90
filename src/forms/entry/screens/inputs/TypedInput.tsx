import { type ComponentProps, useRef, useState } from 'react'
import type { TextInputInstance } from 'react-native'

import { TextArea, useRoomToType } from '@/components'
import { device } from '@/platform/device'

import { fieldValue2TextConverter } from '../../values'
import type { FieldInputProps } from './contract'
import { useEndWithKeyboard } from './useEndWithKeyboard'
import { useTypedText } from './useTypedText'

interface TypedInputProps extends ComponentProps<typeof TextArea> {
  input: FieldInputProps
  /** From what is typed to what is stored. */
  toValue?: (text: string) => string
}

/** For a cell, its row and a text of several lines. */
const LITTLE_ROOM = 420

/** A text area that is typed in for a field. */
export const TypedInput = ({
  input,
  toValue,
  readOnly = input.readOnly,
  multiline = false,
  ...settings
}: TypedInputProps) => {
  const { field, value, label, hasError, coords, autoFocus, onNext } = input
  const { formItemType, properties } = field
  const textInput = useRef<TextInputInstance>(null)
  // An entry is read with numbers, which keep more decimals than the field shows. What is typed is a text.
  const shown = typeof value === 'number' ? fieldValue2TextConverter({ formItemType, properties, value }) : value
  const text = useTypedText({ ...input, value: shown }, toValue)
  const cursor = useCursorAtStart(!autoFocus)
  const room = useRoomToType()
  // Above the keyboard, the cell has to stay in sight, too.
  const lines = coords && room < LITTLE_ROOM ? 2 : undefined

  useEndWithKeyboard(() => textInput.current?.blur())

  return (
    <TextArea
      {...cursor}
      aria-label={label}
      autoFocus={autoFocus}
      hasError={hasError}
      inputRef={textInput}
      // Nobody can scroll in a locked line, so it wraps.
      multiline={multiline || readOnly}
      numberOfLines={multiline ? lines : 1}
      readOnly={readOnly}
      testID={`form.text-field.${field.name}`}
      // A browser also focuses what can't be typed in, and leaving it must write nothing.
      {...(readOnly ? { value: text.value } : text)}
      {...settings}
      {...(onNext && (multiline ? nextButton(onNext) : { ...NEXT_KEY, onSubmitEditing: onNext }))}
    />
  )
}

/** The keyboard stays while the focus moves on. */
export const NEXT_KEY = {
  returnKeyType: 'next',
  submitBehavior: 'submit',
  // What browsers go by, in an input of several lines.
  blurOnSubmit: true,
} as const

/** In a text of several lines the key makes a new one. */
const nextButton = (onNext: () => void) =>
  ({ keepsRightIcon: true, rightIcon: 'arrow-down', rightIconOnPress: onNext }) as const

/** Android shows the end of a long text, unless the cursor stands elsewhere. From the first touch on it's the user's. */
function useCursorAtStart(isUntouched: boolean) {
  const [isFixed, setFixed] = useState(isUntouched && device.platform === 'android')
  const release = () => setFixed(false)
  return isFixed && { selection: { start: 0, end: 0 }, onFocus: release, onSelectionChange: release }
}
