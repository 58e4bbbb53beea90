import { type Field, fieldType } from '@/forms/engine'

import { useFormRenderer } from '../form/FormRendererProvider'

/** The star is for those who can do something about an empty field. A group's athletes can all be left out. */
export function useIsToBeAnswered({ formItemType, required, canBeEntered, entryIsRestricted }: Field) {
  const { isGroupEntry } = useFormRenderer()
  return required && !isGroupEntry && !fieldType(formItemType)?.from && canBeEntered && !entryIsRestricted
}
