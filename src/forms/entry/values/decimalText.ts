import { fieldType } from '@/forms/engine'
import { device } from '@/platform/device'

/** The iPhone's number pads have no minus. */
export const NUMBER_KEYBOARD = device.platform === 'ios' ? 'numbers-and-punctuation' : 'numeric'

/** Half the world types a comma before the decimals. What has two marks then is no number, and the form says so. */
export const withPoints = (text: string) => text.trim().replaceAll(',', '.')

/**
 * What somebody types or pastes into a field, as the form holds it. Who gives "10,000" or "10.000" for a whole number means
 * ten thousand, and a point would make it 10. With a comma it is no whole number, and the form says so.
 */
export function enteredText(text: string, formItemType: string | undefined) {
  const holds = fieldType(formItemType)?.holds
  if (holds === 'wholeNumber' && /[.,]\d{3}$/.test(text.trim())) return text.trim().replaceAll('.', ',')
  return holds === 'number' || holds === 'wholeNumber' ? withPoints(text) : text
}
