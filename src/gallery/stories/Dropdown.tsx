/*
 * Shows dropdowns with and without search, placeholder, error and preset value. Each keeps its
 * choice in a state of its own, so that one does not affect another, except for the letter
 * dropdown, which appears at both the top and the bottom.
 */
import { useState } from 'react'
import { ScrollView } from 'react-native'

import { Dropdown, H4 } from '@/components'
import { useTheme } from '@/theme'

import { toOptions, WEATHER } from '../options'

export default { title: 'Dropdown', component: Dropdown }

/**
 * Value and label differ for some options on purpose of the mapping: "Average" gets the value
 * "average", while "Poor - Wind" keeps its label as value.
 */
const OPTIONS = WEATHER.map(({ label }) => ({ label, value: label.startsWith('Poor') ? label : label.toLowerCase() }))
const LETTERS = toOptions('ABCDEFGHIJKLMNOPQRSTUVWXYZ'.split(''))

export const Examples = () => {
  const { applyStyle } = useTheme()
  const [standard, setStandard] = useState('')
  const [errored, setErrored] = useState('')
  // A preset has to be the value of an option and not its label, hence the lower case.
  const [preset, setPreset] = useState('average')
  const [locked, setLocked] = useState('')
  const [plain, setPlain] = useState('')
  const [searched, setSearched] = useState('')
  const [letter, setLetter] = useState('')
  const style = applyStyle('mb-4')

  // One element placed twice: each place mounts its own dropdown, but both show and set the same
  // letter. The headings in between push the second one down the page.
  const letters = (
    <Dropdown showFilter onChange={setLetter} options={LETTERS} placeholder="" style={style} value={letter} />
  )
  return (
    <ScrollView contentContainerStyle={applyStyle('p-4')} style={applyStyle('flex-1 bg-accent-700')}>
      <H4>Lots of options with search</H4>
      {letters}
      <H4>Standard Select</H4>
      <Dropdown
        onChange={setStandard}
        options={OPTIONS}
        placeholder="Custom placeholder"
        style={style}
        value={standard}
      />
      <H4>Select with Error</H4>
      <Dropdown hasError={errored === ''} onChange={setErrored} options={OPTIONS} style={style} value={errored} />
      <H4>Default Value Selected</H4>
      <Dropdown onChange={setPreset} options={OPTIONS} style={style} value={preset} />
      <H4>Read Only</H4>
      <Dropdown readOnly onChange={setLocked} options={OPTIONS} style={style} value={locked} />
      <H4>No Placeholder</H4>
      <Dropdown onChange={setPlain} options={OPTIONS} placeholder="" style={style} value={plain} />
      <H4>Standard Select with Search</H4>
      <Dropdown showFilter onChange={setSearched} options={OPTIONS} style={style} value={searched} />
      {['Lots of Options', 'moving', 'this', 'down', 'the', 'page'].map((heading) => (
        <H4 key={heading}>{heading}</H4>
      ))}
      {letters}
    </ScrollView>
  )
}
