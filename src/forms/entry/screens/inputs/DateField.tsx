import { endOfToday, startOfMinute } from 'date-fns'
import { observer } from 'mobx-react-lite'

import { DatePicker } from '@/components'
import { toDisplayDateFormat } from '@/forms/engine'
import { isDatePattern } from '@/i18n'
import { useAccounts } from '@/session'

import { asText, type HeldValue } from '../../values'
import type { FieldInputProps } from './contract'

/** The value is the milliseconds since 1970, as text. */
export const DateField = observer(({ field, value, onChange, ...input }: FieldInputProps) => {
  const { properties } = field
  const { currentAccount } = useAccounts()
  const pattern = [properties['date-format'], currentAccount?.preferredDateFormat].find(isDatePattern) ?? 'MM/dd/yyyy'
  return (
    <DatePicker
      aria-label={input.label}
      // A default is in a new entry from the start. Where it's empty, another date would seem to be saved.
      date={getDisplayDate(value)}
      format={toDisplayDateFormat(withMonth(pattern))}
      hasError={input.hasError}
      maxDate={properties['date-restrict-future'] === 'True' ? endOfToday() : undefined}
      onDateChange={(date) => onChange(String(startOfMinute(date).getTime()))}
      placeholder={pattern.toUpperCase()}
      readOnly={input.readOnly}
    />
  )
})

/** Some forms write "dd/mm/yyyy", and would show minutes in place of the month. */
const withMonth = (pattern: string) => (pattern.includes('M') ? pattern : pattern.replaceAll('m', 'M'))

function getDisplayDate(value: HeldValue | undefined) {
  if (value instanceof Date) return value
  const milliseconds = Number.parseInt(asText(value), 10)
  return Number.isNaN(milliseconds) ? undefined : new Date(milliseconds)
}
