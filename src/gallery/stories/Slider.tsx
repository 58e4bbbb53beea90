/*
 * Shows the slider with different numbers of options, long labels, colour rules and a read-only
 * state. Simple stories go through a wrapper that holds the chosen value; those that also set it
 * from buttons hold it themselves, so that buttons and slider share one setter. The people list
 * and the colour rule are built once and reused by several stories.
 */
import { type ComponentProps, type ComponentType, useState } from 'react'
import { ScrollView } from 'react-native-gesture-handler'

import { Button } from '@/components'
import { Slider } from '@/forms/entry/screens'

import { toOptions } from '../options'

/**
 * Drops onChange because SliderWithState supplies its own.
 */
type SliderProps = Omit<ComponentProps<typeof Slider>, 'onChange'>

const Scrolling = (Story: ComponentType) => (
  <ScrollView contentContainerStyle={{ paddingHorizontal: 16 }}>
    <Story />
  </ScrollView>
)

export default { title: 'Slider', component: Slider, decorators: [Scrolling] }

const MORE_PEOPLE = toOptions(['Ava Lindqvist', 'Noah Okafor', 'Mia Tanaka', 'Leo Moreau', 'Zoe Costa', 'Finn Berger'])
const PEOPLE = MORE_PEOPLE.slice(0, 3)
/**
 * At index 3 the rule below gives the colour '#FAFF60', so the stories that start here open on a
 * coloured option.
 */
const FOURTH_PERSON = MORE_PEOPLE[3]!.value

/**
 * Pairs the values of the first five people with five colours by position. The sixth has no entry
 * in the map, so 'Set value to 5' selects an option without a colour of its own.
 */
const RULE = {
  key: 'categorical',
  value: {
    defaultResult: '#60D272',
    categoryResultMap: Object.fromEntries(
      ['#FF0000', '#ff6a00', '#ff9a60', '#FAFF60', '#60D272'].map((color, index) => [MORE_PEOPLE[index]!.value, color]),
    ),
    upperLimResultPairs: {},
  },
} as const

/**
 * The value prop is only the starting point: it is taken out of the props and seeds the state, so
 * a later change to it has no effect. The handler and the current value come after the spread and
 * therefore win.
 */
const SliderWithState = ({ value: first, ...slider }: SliderProps) => {
  const [value, setValue] = useState(first)
  return <Slider {...slider} onChange={setValue} value={value} />
}

/**
 * Picks the first, third and last of the six people by index and passes on the option's value, not
 * the index shown on the button.
 */
const ValueButtons = ({ onPress }: { onPress: (value: string) => void }) =>
  [0, 2, 5].map((place) => (
    <Button key={place} onPress={() => onPress(MORE_PEOPLE[place]!.value)}>{`Set value to ${place}`}</Button>
  ))

export const DefaultValue = () => <SliderWithState translatedOptions={PEOPLE} value={1} />

export const LongLabels = () => (
  <SliderWithState
    translatedOptions={[
      { value: 0, label: 'This is a really really really long first label' },
      { value: 1, label: 'This is a really really really long middle label' },
      { value: 2, label: 'This is a really really really long last label, trust me' },
    ]}
    value={0}
  />
)

/**
 * No value is given, so the slider starts from undefined.
 */
export const TwoOptions = () => (
  <SliderWithState
    translatedOptions={[
      { value: 'true', label: 'True' },
      { value: 'false', label: 'False' },
    ]}
  />
)

export const WithPerformanceStandardRule = () => {
  const [value, setValue] = useState<string | number>(FOURTH_PERSON)
  return (
    <>
      <Slider
        onChange={setValue}
        performanceStandardRule={RULE}
        properties={{ 'slider-options-display': 'First and last options', 'show-empty-slider-options': 'Show' }}
        translatedOptions={MORE_PEOPLE}
        value={value}
      />
      <ValueButtons onPress={setValue} />
    </>
  )
}

/**
 * Makes 101 options with the values 0 to 100, each labelled with its own number.
 */
export const LotsOfOptions = () => (
  <SliderWithState
    showMiddleLabel
    translatedOptions={Array.from({ length: 101 }, (_, value) => ({ value, label: String(value) }))}
  />
)

export const Disabled = () => <SliderWithState readOnly translatedOptions={PEOPLE} value={PEOPLE[1]!.value} />

/**
 * Twelve sliders share one value, so moving one of them or pressing a button renders them all
 * again. The first has the colour rule, and the other eleven show all ticks and the middle label.
 */
export const ZPerformanceStressTest = () => {
  const [value, setValue] = useState<string | number>(FOURTH_PERSON)
  const slider = { onChange: setValue, translatedOptions: MORE_PEOPLE, value }
  return (
    <>
      <ValueButtons onPress={setValue} />
      <Slider {...slider} performanceStandardRule={RULE} />
      {Array.from({ length: 11 }, (_, index) => (
        <Slider key={index} {...slider} showAllTicks showMiddleLabel style={{ marginTop: 4 }} />
      ))}
    </>
  )
}
