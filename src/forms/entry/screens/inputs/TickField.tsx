import { Tick } from '@/components'

import { asText } from '../../values'
import { FieldInstructions } from '../form/FieldInstructions'
import type { FieldInputProps } from './contract'
import { useIsToBeAnswered } from './useIsToBeAnswered'

/** The one input that shows the field's label itself. */
export const TickField = ({ field, label, value, ...input }: FieldInputProps) => {
  const isToBeAnswered = useIsToBeAnswered(field)
  return (
    <Tick
      hasError={input.hasError}
      label={isToBeAnswered ? `${label} *` : label}
      onChange={input.onChange}
      readOnly={input.readOnly}
      translatedOptions={input.translatedOptions}
      value={asText(value)}
    >
      <FieldInstructions field={field} />
    </Tick>
  )
}
