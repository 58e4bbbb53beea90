/*
 * Lets the user enter what a filter compares its field with, and picks the input by the filter's
 * category: a list of options, a record search, a date picker, or a text box for all the rest. It
 * keeps no entered value of its own. Each input hands the parent a whole new filter, which comes
 * back as a prop and is shown.
 */
import { useState } from 'react'

import { DatePicker, Dropdown, TextArea } from '@/components'
import { FormItemCategory } from '@/forms/engine'
import { DatabaseField, NUMBER_KEYBOARD, serverDatabase, withPoints } from '@/forms/entry'
import { useTranslation } from '@/i18n'
import { useOffline } from '@/offline'
import { useDateFormat } from '@/session'

import { type ReportFilter, withDay } from './filterRows'

interface FilterValueProps {
  filter: ReportFilter
  onChange: (filter: ReportFilter) => void
}

/**
 * Undefined is in the type so that a missing category can be looked up. It is not in the set, so
 * it gets the default keyboard.
 */
const NUMERIC = new Set<number | undefined>([FormItemCategory.INTEGER, FormItemCategory.REAL, FormItemCategory.TIME])

/** What a field is compared with, entered as its category asks. */
export const FilterValue = ({ filter, onChange }: FilterValueProps) => {
  const { t } = useTranslation()
  const dateFormat = useDateFormat()
  const { category, date, options, value } = filter
  const take = (entered: string) => onChange({ ...filter, value: entered })
  const label = t('screens.create-report.enter-value')

  if (category === FormItemCategory.OPTION) {
    return <Dropdown aria-label={label} name="filter-value" options={options} value={String(value)} onChange={take} />
  }
  // The key builds the record search anew for another database. RecordValue makes its source once,
  // so without the key it would go on searching the former one.
  if (category === FormItemCategory.REFERENCE) {
    return <RecordValue key={filter.databaseId} databaseId={Number(filter.databaseId)} value={value} onChange={take} />
  }
  // The picker shows the filter's date, not its value, so a chosen day goes in through withDay
  // instead of take.
  if (category === FormItemCategory.DATE) {
    return (
      <DatePicker
        aria-label={label}
        date={date}
        format={dateFormat}
        placeholder={t('screens.create-report.from')}
        onDateChange={(day) => onChange(withDay(filter, day))}
      />
    )
  }
  const isNumeric = NUMERIC.has(category)
  return (
    <TextArea
      aria-label={label}
      autoCorrect={false}
      keyboardType={isNumeric ? NUMBER_KEYBOARD : 'default'}
      placeholder={label}
      value={String(value)}
      // Entries hold their decimals with a point, whatever was typed. In a whole number a comma parts thousands.
      onChangeText={(text) => take(isNumeric && category !== FormItemCategory.INTEGER ? withPoints(text) : text)}
    />
  )
}

interface RecordValueProps {
  databaseId: number
  value: string | number
  onChange: (value: string) => void
}

const RecordValue = ({ databaseId, value, onChange }: RecordValueProps) => {
  const { t } = useTranslation()
  const offline = useOffline()
  const [source] = useState(() => serverDatabase(databaseId, offline))
  const label = t('screens.create-report.select-record')
  return (
    <DatabaseField
      hideSearchIcon
      aria-label={label}
      expandable={false}
      placeholder={label}
      source={source}
      value={String(value)}
      onChange={onChange}
    />
  )
}
