import { isFilled, isList } from './values'

type Texts = string | Texts[]

/**
 * Writes a number with the decimals of a "numeric-format" such as "0.00"; lists give lists of texts. "None" and the empty
 * format stand for one decimal, no format for none. What is no number stays as it is.
 */
export function formatNumber(value: string | number | null | undefined, format: string | null | undefined): string
export function formatNumber(value: unknown, format: string | null | undefined): Texts
export function formatNumber(value: unknown, format: string | null | undefined): Texts {
  if (isList(value)) return value.map((single) => formatNumber(single, format))
  if (!isFilled(value)) return ''
  const number = Number(String(value).replace(',', '.'))
  return Number.isNaN(number) ? String(value) : number.toFixed(decimalsOf(format))
}

function decimalsOf(format: string | null | undefined) {
  if (format === '' || format === 'None') return 1
  const [, decimals = ''] = /\.([0#]+)/.exec(format ?? '') ?? []
  return decimals.length
}
