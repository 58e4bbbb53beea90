import type { FieldInputProps } from './contract'
import { DurationInput } from './DurationInput'

export const DurationField = ({ translationName, value, onChange, properties, ...field }: FieldInputProps) => (
  <DurationInput
    aria-label={translationName}
    autoFocus={field.autoFocus}
    hasError={field.hasError}
    isBottomSheet={field.isBottomSheet}
    onChange={onChange}
    properties={properties}
    readOnly={field.readOnly}
    value={value}
  />
)
