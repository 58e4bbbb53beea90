/*
 * Shows the calendar with its defaults, with limits on the dates, and in a narrow box with rounded
 * corners.
 */
import type { ComponentProps } from 'react'
import { View } from 'react-native'

import { Calendar } from '@/components'
import { useTheme } from '@/theme'

export default { title: 'Calendar', component: Calendar }

const Page = (calendar: ComponentProps<typeof Calendar>) => {
  const { applyStyle } = useTheme()
  return (
    <View style={applyStyle('pt-4 flex-1 bg-accent-900')}>
      <Calendar {...calendar} />
    </View>
  )
}

export const Default = () => <Page />

/**
 * Months count from zero in the Date constructor, so 7 is August: the range runs from 5 to 25
 * August 2022 and starts at the 16th.
 */
export const MinMaxDates = () => (
  <Page initialDate={new Date(2022, 7, 16)} maxDate={new Date(2022, 7, 25)} minDate={new Date(2022, 7, 5)} />
)

export const SmallCalendar = () => {
  const { applyStyle } = useTheme()
  return (
    <View style={applyStyle('p-4 flex-1')}>
      <Calendar style={applyStyle('max-w-xs bg-accent-900 overflow-hidden rounded-xl pb-4')} />
    </View>
  )
}
