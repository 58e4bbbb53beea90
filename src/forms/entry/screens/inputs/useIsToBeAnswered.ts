import { type Field, fieldType } from '@/forms/engine'

import { useFormRenderer } from '../form/FormRendererProvider'

/** The star is for those who can do something about an empty field. A group's athletes can all be left out. */
export function useIsToBeAnswered(field: Field | undefined) {
  const { isGroupEntry } = useFormRenderer()
  if (!field) return false
  const { formItemType, required, canBeEntered, entryIsRestricted } = field
  return required && !isGroupEntry && !fieldType(formItemType)?.from && canBeEntered && !entryIsRestricted
}
