/*
 * Shows the radio button select with short text options, with options that carry numeric values,
 * with a preset answer and read-only. Each story keeps the chosen value in its own state, typed as
 * text or number because the option lists use both.
 */
import { useState } from 'react'

import { RadioButtonSelect } from '@/components'

import { Margin } from '../Margin'
import { toOptions } from '../options'

export default { title: 'Radio Button Select', component: RadioButtonSelect, decorators: [Margin] }

const ANSWERS = toOptions(['Yes', 'No', 'Maybe', "I don't know"])
/**
 * Values count from 1 to 4, so none of them is 0, and they differ from the labels, unlike a list
 * that has only texts to offer.
 */
const PEOPLE = ['Ada Moreau', 'Jonas Lindqvist', 'Priya Raman', 'Tomás Ferreira'].map((label, index) => ({
  value: index + 1,
  label,
}))

export const OptionsAsObjects = () => {
  const [value, setValue] = useState<string | number>('')
  return <RadioButtonSelect onChange={setValue} translatedOptions={toOptions(['True', 'False'])} value={value} />
}

export const ComplexOptions = () => {
  // Starts as undefined, where the other stories start from a string. The option appended below
  // has a label but no value.
  const [value, setValue] = useState<string | number>()
  return (
    <RadioButtonSelect onChange={setValue} translatedOptions={[...PEOPLE, { label: 'Mei Tanaka' }]} value={value} />
  )
}

export const DefaultSelection = () => {
  const [value, setValue] = useState<string | number>('Maybe')
  return <RadioButtonSelect onChange={setValue} translatedOptions={ANSWERS} value={value} />
}

export const ReadOnly = () => {
  const [value, setValue] = useState<string | number>('Maybe')
  return <RadioButtonSelect readOnly onChange={setValue} translatedOptions={ANSWERS} value={value} />
}
