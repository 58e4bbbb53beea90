/*
 * Links a DurationInput to the form state: what stands in its boxes is kept in typedParts under
 * the field's path, and fills them again when the input is next mounted.
 */
import { useFormState } from '../../values'
import type { FieldInputProps } from './contract'
import { DurationInput } from './DurationInput'

export const DurationField = ({ field, path, value, onChange, ...input }: FieldInputProps) => {
  const { typedParts } = useFormState()
  return (
    <DurationInput
      aria-label={input.label}
      autoFocus={input.autoFocus}
      hasError={input.hasError}
      initialParts={typedParts.get(path)}
      onChange={(next, parts) => {
        // Set before onChange, so the parts already match whatever reacts to the new value.
        typedParts.set(path, parts)
        onChange(next)
      }}
      onNext={input.onNext}
      properties={field.properties}
      readOnly={input.readOnly}
      value={value}
    />
  )
}
