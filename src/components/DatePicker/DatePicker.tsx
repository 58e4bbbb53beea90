/*
 * Shows a day or a clock time in an input row and lets the user pick another in a sheet. The mode
 * chooses between two inputs that work alike: each keeps the pick as a draft in its own state,
 * which the calendar or the wheels write, and hands it to onDateChange only on confirming. The row
 * shows the date prop and not the draft, so a new pick appears once the caller passes it back.
 */
import { useState } from 'react'

import { formatDate, formatTime } from '@/i18n'

import { BottomSheetView } from '../BottomSheet'
import { Calendar } from './Calendar'
import { PickerInput, type PickerInputProps } from './PickerInput'
import { SelectTime, type TimeOfDay } from './SelectTime'
import { within } from './dateLimits'

interface DayInputProps extends PickerInputProps {
  mode?: 'calendar' | undefined
  date?: Date | undefined
  onDateChange?: ((date: Date) => void) | undefined
  /** A pattern of date-fns, or one of its presets ("PPPP"). */
  format?: string | undefined
  minDate?: Date | undefined
  maxDate?: Date | undefined
}

interface TimeInputProps extends PickerInputProps {
  mode: 'time'
  date?: TimeOfDay | undefined
  onDateChange?: ((time: TimeOfDay) => void) | undefined
  is24hr?: boolean | undefined
  minuteInterval?: number | undefined
}

/** Wheels are turned by the same movement that would pull or scroll the sheet. */
const WHEEL_SHEET = { SheetComponent: BottomSheetView, enableContentPanningGesture: false }

const SHORT_DATE = 'P'
/**
 * True for P or PPPP, false for dd.MM.yyyy, which then serves in capitals, DD.MM.YYYY, as the
 * default placeholder.
 */
const isPreset = (format: string) => /^P+$/.test(format)

/** A date, or with the mode "time" a clock time, which is picked in a sheet. */
export const DatePicker = (props: DayInputProps | TimeInputProps) =>
  props.mode === 'time' ? <TimeInput {...props} /> : <DayInput {...props} />

const DayInput = ({
  date,
  onDateChange,
  format = SHORT_DATE,
  placeholder = isPreset(format) ? '' : format.toUpperCase(),
  minDate,
  maxDate,
  ...input
}: DayInputProps) => {
  // Set anew on each opening, so that a cancelled pick is forgotten. Without a date it becomes
  // today, or the nearest limit when today lies outside: a maxDate of yesterday gives yesterday.
  const [picked, setPicked] = useState(date)
  return (
    <PickerInput
      icon="calendar-range"
      onConfirm={() => picked && onDateChange?.(picked)}
      onOpen={() => setPicked(date ?? within(new Date(), { minDate, maxDate }))}
      placeholder={placeholder}
      text={date ? formatDate(date, format) : ''}
      {...input}
    >
      <Calendar initialDate={picked} maxDate={maxDate} minDate={minDate} onDayPress={setPicked} />
    </PickerInput>
  )
}

const TimeInput = ({
  date,
  onDateChange,
  is24hr = false,
  minuteInterval,
  placeholder = 'HH:MM',
  ...input
}: TimeInputProps) => {
  // Without a date this is undefined, and confirming reports nothing, until SelectTime tells the
  // time its wheels start on: 1:00, or 0:00 with is24hr.
  const [picked, setPicked] = useState(date)
  return (
    <PickerInput
      icon="clock-outline"
      onConfirm={() => picked && onDateChange?.(picked)}
      onOpen={() => setPicked(date)}
      placeholder={placeholder}
      sheetProps={WHEEL_SHEET}
      text={date ? formatTime(new Date(2000, 0, 1, date.hour, date.minute), is24hr) : ''}
      {...input}
    >
      <SelectTime initialTime={picked} is24hr={is24hr} minuteInterval={minuteInterval} onTimeChange={setPicked} />
    </PickerInput>
  )
}
