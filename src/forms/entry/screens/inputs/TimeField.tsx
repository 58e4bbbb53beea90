/*
 * Lets a time of day be picked in steps of 15 minutes, and converts between the stored text and
 * the picker's hour and minute.
 */
import { format, isValid, parse } from 'date-fns'
import { enUS } from 'date-fns/locale/en-US'

import { DatePicker, type TimeOfDay } from '@/components'
import { device } from '@/platform/device'

import { asText } from '../../values'
import type { FieldInputProps } from './contract'

/** Entries hold "2:30 PM", whatever the language. */
const STORED_TIME = 'h:mm a'

export const TimeField = ({ value, onChange, ...input }: FieldInputProps) => (
  <DatePicker
    aria-label={input.label}
    date={readTime(asText(value))}
    hasError={input.hasError}
    is24hr={device.uses24HourClock}
    minuteInterval={15}
    mode="time"
    onDateChange={(time) => onChange(writeTime(time))}
    readOnly={input.readOnly}
  />
)

/**
 * "2:30 PM" is no number, so it is parsed to hour 14 and minute 30. An empty text counts as 0,
 * goes the same way, and ends as undefined.
 */
function readTime(text: string): TimeOfDay | undefined {
  // Older entries hold the time of day as a moment.
  const time = Number(text) ? new Date(Number(text)) : parse(text, STORED_TIME, 0, { locale: enUS })
  return isValid(time) ? { hour: time.getHours(), minute: time.getMinutes() } : undefined
}

/**
 * The day is arbitrary and doesn't reach the text: hour 14 and minute 5 give "2:05 PM".
 */
function writeTime({ hour, minute }: TimeOfDay) {
  return format(new Date(2000, 0, 1, hour, minute), STORED_TIME, { locale: enUS })
}
