import type { FieldInputProps } from './contract'
import { Slider } from './slider/Slider'

export const SliderField = ({ properties, additionalProperties, translationName, ...field }: FieldInputProps) => (
  <Slider
    aria-label={translationName}
    hasError={field.hasError}
    onChange={field.onChange}
    performanceStandardRule={field.performanceStandardRule}
    properties={{
      ...properties,
      'slider-options-display': additionalProperties?.sliderOptionsDisplay,
      'show-empty-slider-options': additionalProperties?.showEmptySliderOptions,
    }}
    readOnly={field.readOnly}
    translatedOptions={field.translatedOptions ?? []}
    value={field.value}
  />
)
