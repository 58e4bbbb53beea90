/*
 * Shows the multi select empty, with translated labels, with a preset choice and read-only. The
 * whole selection lives in one string, in which the chosen entries are joined by a vertical bar,
 * as in 'Average|Poor - Rain'.
 */
import { useState } from 'react'

import { MultiSelect } from '@/components'

import { Margin } from '../Margin'
import { WEATHER } from '../options'

export default { title: 'Multi Select', component: MultiSelect, decorators: [Margin] }

/**
 * Matched to WEATHER by position, so both lists need the same order and length: the label at index
 * 1 becomes 'Buona', while the other fields of that option stay as they were.
 */
const IN_ITALIAN = ['Perfetta', 'Buona', 'Media', 'Povero - Vento', 'Povero - Rain', 'Povero - Temperatura']

export const StandardMultiSelect = () => {
  const [value, setValue] = useState('')
  return <MultiSelect onChange={setValue} translatedOptions={WEATHER} value={value} />
}

export const TranslatedOptions = () => {
  const [value, setValue] = useState('')
  const options = WEATHER.map((option, index) => ({ ...option, label: IN_ITALIAN[index]! }))
  return <MultiSelect onChange={setValue} translatedOptions={options} value={value} />
}

export const DefaultSelection = () => {
  const [value, setValue] = useState('Average|Poor - Rain')
  return <MultiSelect onChange={setValue} translatedOptions={WEATHER} value={value} />
}

export const ReadOnly = () => {
  const [value, setValue] = useState('Perfect|Good')
  return <MultiSelect readOnly onChange={setValue} translatedOptions={WEATHER} value={value} />
}
