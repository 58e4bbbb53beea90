/*
 * Shows the picker for dates and for times of day. Several pickers in a story share one state
 * value, so a choice made in one appears in the others in their own format.
 */
import { useState } from 'react'
import { ScrollView } from 'react-native'

import { DatePicker, Label, type TimeOfDay } from '@/components'
import { styled } from '@/theme'

export default { title: 'Date Picker', component: DatePicker }

const Heading = styled(Label, 'pt-4 pb-1')
const Page = styled(ScrollView, 'p-4 flex-1 bg-accent-700')

/**
 * The first three pickers share a date that starts undefined, so they begin empty. The default
 * value is 25 August 2022, as months count from zero.
 */
export const Calendar = () => {
  const [date, setDate] = useState<Date>()
  const [otherDate, setOtherDate] = useState(new Date(2022, 7, 25))
  // Held in state so that the read-only picker keeps the moment of mounting; a new Date at each
  // render would move on.
  const [now] = useState(() => new Date())
  return (
    <Page>
      <DatePicker date={date} onDateChange={setDate} readOnly={false} />
      <Heading>Different format:</Heading>
      <DatePicker date={date} format="dd-MM-yy" onDateChange={setDate} />
      <Heading>Different format 2:</Heading>
      <DatePicker date={date} format="PPPP" onDateChange={setDate} placeholder="Enter a date" />
      <Heading>Default value:</Heading>
      <DatePicker date={otherDate} onDateChange={setOtherDate} />
      <Heading>Read only:</Heading>
      <DatePicker date={now} readOnly />
    </Page>
  )
}

/**
 * The read-only picker shows the same state as the one above it, first 17:26, and follows when
 * that one is changed.
 */
export const TimeSelect = () => {
  const [time, setTime] = useState<TimeOfDay>()
  const [otherTime, setOtherTime] = useState<TimeOfDay>({ hour: 17, minute: 26 })
  return (
    <Page>
      <DatePicker date={time} mode="time" onDateChange={setTime} />
      <Heading>24hr format:</Heading>
      <DatePicker date={time} is24hr mode="time" onDateChange={setTime} />
      <Heading>Default value:</Heading>
      <DatePicker date={otherTime} mode="time" onDateChange={setOtherTime} />
      <Heading>Read only:</Heading>
      <DatePicker date={otherTime} mode="time" readOnly />
    </Page>
  )
}
