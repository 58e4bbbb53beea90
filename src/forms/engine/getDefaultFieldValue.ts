import { getMiddayUnix } from './entryTimes'
import type { Field } from './Field'

const NO_DEFAULT = 'No Default Value'

type FieldDefaults = Pick<Field, 'properties' | 'formItemType' | 'isTable' | 'options' | 'defaultValue'>

/** What a field holds in a new entry, and a cell in a new row of a table. */
export function getDefaultFieldValue({ properties, formItemType, isTable, options, defaultValue }: FieldDefaults) {
  const choice = properties['choice-default']
  if (choice && choice !== NO_DEFAULT) return choice
  if (properties['date-default'] === 'Today') return getMiddayUnix()
  const value = properties['default-value']
  if (value && value !== NO_DEFAULT) return value
  if (formItemType === 'Slider' && !isTable && options && defaultValue === '') return options[0] ?? null
  return defaultValue ?? ''
}
