import { Tick } from '@/components'

import { asText } from '../../values'
import { FormInstructions } from '../form/FormInstructions'
import type { FieldInputProps } from './contract'
import { labelText } from './labelText'

/** The one input that shows the field's label itself. */
export const TickField = (field: FieldInputProps) => {
  const { value, onChange, translatedOptions, readOnly, hasError, translationInstructions } = field
  return (
    <Tick
      hasError={hasError}
      label={labelText(field)}
      onChange={onChange}
      readOnly={readOnly}
      translatedOptions={translatedOptions}
      value={asText(value)}
    >
      {translationInstructions && <FormInstructions instructions={translationInstructions} />}
    </Tick>
  )
}
