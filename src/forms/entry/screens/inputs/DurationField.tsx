import { useFormState } from '../../values'
import type { FieldInputProps } from './contract'
import { DurationInput } from './DurationInput'

export const DurationField = ({ safeName, translationName, value, onChange, ...field }: FieldInputProps) => {
  const { typedParts } = useFormState()
  return (
    <DurationInput
      aria-label={translationName}
      autoFocus={field.autoFocus}
      hasError={field.hasError}
      initialParts={typedParts.get(safeName)}
      isBottomSheet={field.isBottomSheet}
      onChange={(next, parts) => {
        typedParts.set(safeName, parts)
        onChange(next)
      }}
      properties={field.properties}
      readOnly={field.readOnly}
      value={value}
    />
  )
}
