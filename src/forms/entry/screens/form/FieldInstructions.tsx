import type { Field } from '@/forms/engine'

import { FormInstructions } from './FormInstructions'
import { useFormTranslator } from './FormRendererProvider'

/** What the form says about a field, in the user's language. */
export const FieldInstructions = ({ field }: { field: Field }) => {
  const translate = useFormTranslator()
  const { instructions } = field.translationKeys
  return instructions && <FormInstructions instructions={translate(instructions)} />
}
