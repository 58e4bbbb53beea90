import { useState } from 'react'
import type { KeyboardTypeOptions, TextInputProps } from 'react-native'

/** The zeros of the scripts whose keyboards have digits of their own. Those from 1 to 9 follow. */
const ZEROS = '٠۰०০੦૦୦௦౦೦൦๐໐༠၀០０'
/** Japanese keyboards type the last three in place of ".", "," and "-". */
const MARKS = { '٫': '.', '．': '.', '،': ',', '，': ',', '−': '-', '－': '-', '。': '.', '、': ',', ー: '-' }

const PLAIN = new Map([
  ...Object.entries(MARKS),
  ...Array.from(ZEROS).flatMap((zero) =>
    Array.from({ length: 10 }, (_, digit) => [String.fromCharCode(zero.charCodeAt(0) + digit), `${digit}`] as const),
  ),
])

const FOR_NUMBERS = new Set<KeyboardTypeOptions>(['decimal-pad', 'number-pad', 'numbers-and-punctuation', 'numeric'])

export const isForNumbers = (keyboardType: TextInputProps['keyboardType']) =>
  keyboardType !== undefined && FOR_NUMBERS.has(keyboardType)

const withPlainDigits = (text: string) => Array.from(text, (sign) => PLAIN.get(sign) ?? sign).join('')

/** Whether both are one number to whoever types, with a comma before its decimals or a point. */
const isSameNumber = (typed: string, held: string | undefined) =>
  withPlainDigits(typed).replaceAll(',', '.') === held?.replaceAll(',', '.')

/**
 * Has a number arrive as the server and the script read it. The keyboard of a phone in Arabic types "٣٫٥" for 3.5, and no
 * PIN or code could be entered with it.
 *
 * In the input it stands as it was typed until the focus goes. A Japanese keyboard still works on it, and types all of it
 * again when it becomes another text: "１００" was 110100100.
 */
export function usePlainDigits({ keyboardType, onChangeText, value }: TextInputProps, isFocused: boolean) {
  const [typed, setTyped] = useState('')
  // Whoever comes back finds the text that stands there: another one would no longer be selected, and 70 over 62,5 be 62,570.
  if (!isFocused && typed) setTyped('')
  if (!isForNumbers(keyboardType)) return undefined
  return {
    onChangeText(text: string) {
      setTyped(text)
      onChangeText?.(withPlainDigits(text))
    },
    value: isFocused && isSameNumber(typed, value) ? typed : value,
  }
}
