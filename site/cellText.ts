import { dayText } from './data/entryBuilder.ts'
import { type Field, fieldsOf, type Form } from './data/formBuilder.ts'
import type { Organisation } from './organisation.ts'
import type { Row } from './rowFilter.ts'

type Read = (text: string, field: Field, organisation: Organisation) => string

/** A day as the site writes it. */
export const siteDate = ({ description }: Organisation, time: unknown) => {
  const [day, month, year] = dayText(new Date(Number(time))).split('/')
  return description.preferredDateFormat?.startsWith('MM') ? `${month}/${day}/${year}` : `${day}/${month}/${year}`
}

/** "mm:ss.SS" and the like. What is longer than the greatest unit of the format stays in that. */
const durationText = (milliseconds: number, format: string) => {
  const units = { hh: 3_600_000, mm: 60_000, ss: 1000, SS: 10 }
  let rest = milliseconds
  return Object.entries(units).reduce((text, [unit, size]) => {
    if (!text.includes(unit)) return text
    const count = Math.floor(rest / size)
    rest %= size
    return text.replace(unit, String(count).padStart(2, '0'))
  }, format)
}

/** To as many decimals as "0.00" has. Without such a format, "450.0" is a whole number. */
const numberText: Read = (text, { properties: { 'numeric-format': format } }) =>
  format && Number.isFinite(Number(text))
    ? Number(text).toFixed(format.split('.')[1]?.length ?? 0)
    : text.replace(/^(-?\d+)\.0$/, '$1')

/** What stands in several lines on the server's screens. */
const inLines = (texts: readonly string[]) => texts.join('. <br/>')

const areaText = (row: string) => {
  const [area, , diagnosis] = row.split('|')
  return diagnosis ? `${diagnosis} (${area})` : (area ?? '')
}

/** By what the type of a field is called. */
const READERS: readonly (readonly [type: RegExp, read: Read])[] = [
  [/Body Area|OSI+CS/, (text) => inLines(text.replace('#!MULTI_ROW!#', '').split('~~').map(areaText))],
  [/Duration/, (text, { properties }) => durationText(Number(text), properties['duration-format'] ?? 'hh:mm')],
  [/Date|Entered On/, (text, _, organisation) => (Number(text) ? siteDate(organisation, text) : text)],
  [/Multiple Selection/, (text) => inLines(text.split('|'))],
  [/Multiple Athletes/, (text) => inLines(text.split('|').map((athlete) => athlete.split('&sep;')[1] ?? athlete))],
  [/Single Athlete|Database|Video/, (text) => text.split('|')[1] ?? text],
  [/Image|Document|Signature/, (text) => inLines(text.split('|').filter((_, place) => place % 2 === 1))],
]

/** What a report shows of a field, as the server's own screens write it. */
export const cellReader = (organisation: Organisation, form: Form | undefined) => {
  const fields = new Map((form ? fieldsOf(form) : []).map((field) => [field.name, field]))
  return (row: Row, name: string) => {
    const text = row[name] ?? ''
    const field = fields.get(name)
    if (!text || !field) return text
    const [, read = numberText] = READERS.find(([type]) => type.test(field.formItemType ?? '')) ?? []
    return read(text, field, organisation)
  }
}
