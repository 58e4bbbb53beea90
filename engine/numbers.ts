/** Null for a text that is no number. People write a point or a comma. */
export function readNumber(text: string): number | null {
  const number = text.trim() === '' ? Number.NaN : Number(text.replace(',', '.'))
  return Number.isFinite(number) ? number : null
}

/** Without the last digits, where 0.1 + 0.2 is not 0.3. */
export const writeNumber = (number: number) => String(Number(number.toPrecision(12)))
