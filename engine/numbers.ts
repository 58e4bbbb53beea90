/** Null for a text that is no number. People write a point or a comma. */
export function readNumber(text: string): number | null {
  const number = text.trim() === '' ? Number.NaN : Number(text.replace(',', '.'))
  return Number.isFinite(number) ? number : null
}

const DIGITS = 12
const LAST_DIGIT = 1e-12

/** Without the last digits, where 0.1 + 0.2 is not 0.3. Results are written and compared like this. */
export const rounded = (number: number) => (Number.isInteger(number) ? number : Number(number.toPrecision(DIGITS)))

export const writeNumber = (number: number) => String(rounded(number))

/** Of 0.3 - 0.1 - 0.2 only last digits remain, which are nothing. */
export function plus(first: number, second: number) {
  const sum = first + second
  return Math.abs(sum) < Math.abs(first) * LAST_DIGIT ? 0 : sum
}

export const twoDigits = (number: number) => String(number).padStart(2, '0')
