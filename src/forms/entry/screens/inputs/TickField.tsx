/*
 * Draws a field as a Tick with its instructions inside. The label is the field's own, with " *"
 * while useIsToBeAnswered says so, but in a cell it is that of the ticked option.
 */
import { Tick } from '@/components'

import { asText } from '../../values'
import { FieldInstructions } from '../form/FieldInstructions'
import type { FieldInputProps } from './contract'
import { useIsToBeAnswered } from './useIsToBeAnswered'

/** The one input that shows the field's label itself. */
export const TickField = ({ field, label, value, coords, ...input }: FieldInputProps) => {
  const isToBeAnswered = useIsToBeAnswered(field)
  // The ticked option is the second one. Without options it is undefined, and a cell then has no
  // label.
  const [, ticked] = input.translatedOptions ?? []
  return (
    <Tick
      hasError={input.hasError}
      // A cell's name stands above it.
      label={coords ? ticked?.label : `${label}${isToBeAnswered ? ' *' : ''}`}
      onChange={input.onChange}
      readOnly={input.readOnly}
      translatedOptions={input.translatedOptions}
      value={asText(value)}
    >
      <FieldInstructions field={field} />
    </Tick>
  )
}
