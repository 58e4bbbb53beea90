import { endOfToday, startOfMinute } from 'date-fns'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'

import { DatePicker } from '@/components'
import { toDisplayDateFormat } from '@/forms/engine'
import { isDatePattern } from '@/i18n'
import { useAccounts } from '@/session'

import { asText, type HeldValue } from '../../values'
import type { FieldInputProps } from './contract'

/** The value is the milliseconds since 1970, as text. */
export const DateField = observer(({ field, value, onChange, coords, ...input }: FieldInputProps) => {
  const { properties } = field
  const { currentAccount } = useAccounts()
  const pattern = [properties['date-format'], currentAccount?.preferredDateFormat].find(isDatePattern) ?? 'MM/dd/yyyy'
  const [now] = useState(() => new Date())
  const isDefaultSet = Boolean(properties['date-default']) && properties['date-default'] !== 'None'
  // Nobody could confirm it in a locked entry, which would seem to hold it.
  const defaultsToNow = isDefaultSet && !coords && !input.readOnly
  return (
    <DatePicker
      aria-label={input.label}
      date={getDisplayDate(value) ?? (defaultsToNow ? now : undefined)}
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
