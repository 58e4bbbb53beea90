import { numbered } from '@/api'

import {
  CHARACTER_TYPE_MAPS,
  DATE_TYPE_MAPS,
  hashSet,
  INTEGER_TYPE_MAPS,
  NAME_ID_TYPE_MAPS,
  OPTION_TYPE_MAPS,
  REAL_TYPE_MAPS,
  REFERENCE_TYPE_MAPS,
  TIME_TYPE_MAPS,
} from './FormItemTypesUtil'

/** What kind of value a field holds. */
export const FormItemCategory = numbered(
  'UNKNOWN',
  'REFERENCE',
  'INTEGER',
  'OPTION',
  'REAL',
  'CALCULATIONS',
  'CHARACTER',
  'HISTORICAL_CALCULATION',
  'FILE',
  'VIDEO',
  'NAME_ID',
  'DATE',
  'TIME',
  'BODY_DIAGRAMS',
  'OSICS_DIAGRAMS',
)

/** Linked options are missing from the options' own set: they are shown as options and stored as text. */
const CATEGORIES = [
  [FormItemCategory.REFERENCE, REFERENCE_TYPE_MAPS],
  [FormItemCategory.INTEGER, INTEGER_TYPE_MAPS],
  [FormItemCategory.OPTION, OPTION_TYPE_MAPS],
  [FormItemCategory.OPTION, hashSet('Linked Option', 'Profile Linked Option')],
  [FormItemCategory.REAL, REAL_TYPE_MAPS],
  [FormItemCategory.CHARACTER, CHARACTER_TYPE_MAPS],
  [FormItemCategory.NAME_ID, NAME_ID_TYPE_MAPS],
  [FormItemCategory.DATE, DATE_TYPE_MAPS],
  [FormItemCategory.TIME, TIME_TYPE_MAPS],
] as const

export function formItemTypeCategory(type: string) {
  return CATEGORIES.find(([, types]) => types.has(type))?.[0] ?? FormItemCategory.UNKNOWN
}
