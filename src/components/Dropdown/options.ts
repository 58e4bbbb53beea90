import type { StyleProp, ViewStyle } from 'react-native'

import { matcherOf } from '@/i18n'

import type { IconName } from '../Icon'

export interface DropdownOption<Value extends string | number = string | number> {
  value: Value
  label: string
  subLabel?: string | undefined
  icon?: IconName | undefined
  iconColor?: string | undefined
  /** Makes the list a menu: called after the choice was reported. */
  onPress?: (() => void) | undefined
  disabled?: boolean | undefined
  style?: StyleProp<ViewStyle>
}

type Options = readonly DropdownOption[]

/** Between the id and the name of a person, where a field holds several people. */
const NAME_MARK = '&sep;'

export const getLabelByValue = (options: Options, value: unknown) => {
  if (typeof value !== 'string' || !value.includes(NAME_MARK)) return findOption(options, value)?.label
  return value
    .split('|')
    .map((person) => person.split(NAME_MARK)[1])
    .join(', ')
}

export const getIconByValue = (options: Options, value: unknown) => findOption(options, value)?.icon

/** An option that stands twice is offered once: a list can't draw two rows for one value. */
export const distinctOptions = <Option extends DropdownOption>(options: readonly Option[]) => {
  const byValue = new Map(options.toReversed().map((option) => [option.value, option]))
  return options.filter((option) => byValue.get(option.value) === option)
}

export const filterOptions = <Option extends DropdownOption>(options: readonly Option[], filter: string) => {
  const matches = matcherOf(filter)
  return filter ? options.filter(({ label, value }) => matches(label, String(value))) : options
}

function findOption(options: Options, wanted: unknown) {
  return options.find(({ value }) => value === wanted)
}
