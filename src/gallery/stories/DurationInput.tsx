/*
 * Shows a read-only duration field and then an editable one for each known format. Only the bottom
 * edge is inset, so the last field can scroll clear of it.
 */
import { useState } from 'react'
import { ScrollView } from 'react-native'
import { SafeAreaView } from 'react-native-safe-area-context'

import { H3 } from '@/components'
import { DURATION_FORMATS } from '@/forms/entry'
import { DurationInput } from '@/forms/entry/screens'

export default { title: 'Duration Input', component: DurationInput }

/**
 * A component for each format gives each field its own value; hooks could not be called inside the
 * loop over the formats.
 */
const InFormat = ({ format }: { format: string }) => {
  const [value, setValue] = useState('')
  return (
    <>
      <H3>{format}</H3>
      <DurationInput onChange={setValue} properties={{ 'duration-format': format }} value={value} />
    </>
  )
}

export const DurationField = () => (
  <ScrollView>
    <SafeAreaView edges={['bottom']}>
      <H3>Disabled</H3>
      <DurationInput readOnly properties={{ 'duration-format': 'hh:mm:ss.SSS' }} value="23604051" />
      {Object.keys(DURATION_FORMATS).map((format) => (
        <InFormat key={format} format={format} />
      ))}
    </SafeAreaView>
  </ScrollView>
)
