import { device } from '@/platform/device'

/** The iPhone's number pads have no minus. */
export const NUMBER_KEYBOARD = device.platform === 'ios' ? 'numbers-and-punctuation' : 'numeric'

/** Half the world types a comma before the decimals. What has two marks then is no number, and the form says so. */
export const withPoints = (text: string) => text.trim().replaceAll(',', '.')
