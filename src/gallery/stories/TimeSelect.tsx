/*
 * Shows one time picker in a 12-hour and a 24-hour story. Both draw the same page, which keeps the
 * picker's last reported time in state and prints it in two patterns.
 */
import { format } from 'date-fns'
import { useState } from 'react'
import { View } from 'react-native'

import { Body, SelectTime, type TimeOfDay } from '@/components'
import { useTheme } from '@/theme'

export default { title: 'Time Select', component: SelectTime }

/**
 * The day is arbitrary, as the patterns used here print only hours and minutes: 14:05 gives
 * "14:05" for 'HH:mm'.
 */
const getTime = ({ hour, minute }: TimeOfDay, pattern: string) => format(new Date(2000, 0, 1, hour, minute), pattern)

/**
 * Stays unexported, because whatever a story module exports beside its default counts as a story.
 */
const Page = ({ is24hr }: { is24hr?: boolean }) => {
  const { applyStyle } = useTheme()
  const [time, setTime] = useState(() => ({ hour: new Date().getHours(), minute: new Date().getMinutes() }))
  return (
    <View style={applyStyle('p-4 gap-2')}>
      <SelectTime is24hr={is24hr} minuteInterval={1} onTimeChange={setTime} />
      <Body>{getTime(time, 'p')}</Body>
      <Body>{getTime(time, 'HH:mm')}</Body>
    </View>
  )
}

export const TwelveHourTime = () => <Page />
export const TwentyFourHourTime = () => <Page is24hr />
