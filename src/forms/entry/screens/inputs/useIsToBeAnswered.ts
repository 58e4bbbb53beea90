import type { Field } from '@/forms/engine'

import { useFormRenderer } from '../form/FormRendererProvider'

/** The star is for those who can do something about an empty field. A group's athletes can all be left out. */
export function useIsToBeAnswered(field: Field | undefined) {
  const { isGroupEntry } = useFormRenderer()
  return Boolean(field?.required) && !isGroupEntry && Boolean(field?.isEnterable)
}
