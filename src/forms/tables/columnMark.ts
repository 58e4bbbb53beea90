import type { IconName } from '@/components'
import { CALCULATION_FIELD_TYPES } from '@/forms/engine'

/** The mark of a column that nobody fills in: its values are calculated, or summed up of linked entries. */
export function columnMark(formItemType: string | undefined): IconName | undefined {
  if (CALCULATION_FIELD_TYPES.includes(formItemType)) return 'function-variant'
  return formItemType === 'Related Event Summary' ? 'link' : undefined
}
