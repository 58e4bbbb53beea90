import { isEmpty } from './values'

/**
 * Writes a number with the decimals of a "numeric-format" such as "0.00"; a list gives the list of its texts.
 * "None" and the empty format stand for one decimal, no format for none.
 */
export function formatNumber(value: string | number | null | undefined, format: string | null | undefined): string
export function formatNumber(value: unknown, format: string | null | undefined): string | string[]
export function formatNumber(value: unknown, format: string | null | undefined) {
  const toText = (single: unknown) => (isEmpty(single) ? '' : Number(single).toFixed(decimalsOf(format)))
  return Array.isArray(value) ? value.map(toText) : toText(value)
}

function decimalsOf(format: string | null | undefined) {
  if (format === null || format === undefined || format === '0') return 0
  return format === '' || format === 'None' ? 1 : format.replace('0.', '').length
}
