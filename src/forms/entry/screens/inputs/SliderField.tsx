/*
 * Draws a field as a Slider and fills the gaps in its settings: a missing or empty
 * 'slider-options-display' becomes 'All', 'show-empty-slider-options' becomes 'Show', and missing
 * options become an empty list.
 */
import type { FieldInputProps } from './contract'
import { Slider } from './slider/Slider'

export const SliderField = ({ field, ...input }: FieldInputProps) => (
  <Slider
    aria-label={input.label}
    hasError={input.hasError}
    onChange={input.onChange}
    performanceStandardRule={input.performanceStandardRule}
    properties={{
      ...field.properties,
      'slider-options-display': field.properties['slider-options-display'] || 'All',
      'show-empty-slider-options': field.properties['show-empty-slider-options'] || 'Show',
    }}
    readOnly={input.readOnly}
    translatedOptions={input.translatedOptions ?? []}
    value={input.value}
  />
)
