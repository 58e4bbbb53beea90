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

/**
 * Has a number arrive as the server and the script read it. The keyboard of a phone in Arabic types "٣٫٥" for 3.5, and no
 * PIN or code could be entered with it.
 */
export const withPlainDigits = ({ keyboardType, onChangeText }: TextInputProps) =>
  isForNumbers(keyboardType) && {
    onChangeText: (text: string) => onChangeText?.(Array.from(text, (sign) => PLAIN.get(sign) ?? sign).join('')),
  }
