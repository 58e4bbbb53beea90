/*
 * Chooses one option by drag, tap, key or screen reader action. The value is looked up among the
 * options to get a place, which is an index, and each way of moving ends in `choose`, which turns
 * a place back into a value for `onChange`. The choice itself isn't kept here: the new value has
 * to come back through the props to show. State is only the measured width, on which dragging,
 * ticks and labels depend, and the place under a finger while it drags.
 */
import { useState } from 'react'
import {
  type KeyDownEvent,
  processColor,
  type StyleProp,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native'
import { GestureDetector } from 'react-native-gesture-handler'

import type { PerformanceStandardRule } from '@/api'
import { H4, useInputNotes } from '@/components'
import type { FieldProperties } from '@/forms/engine'
import { device } from '@/platform/device'
import { useTheme } from '@/theme'

import { asText, getPerformanceStandardColor } from '../../../values'
import { labelledOptions } from './labelledOptions'
import { SliderLabels } from './SliderLabels'
import { SliderTrack, THUMB } from './SliderTrack'
import { useDragging } from './useDragging'

type SliderSetting = 'slider-options-display' | 'show-empty-slider-options' | 'slider-fill-colour'

interface SliderProps<Value extends string | number> {
  value?: unknown
  translatedOptions: readonly { value: Value; label: string }[]
  onChange?: ((value: Value) => void) | undefined
  readOnly?: boolean | undefined
  hasError?: boolean | undefined
  /** These two hold where `properties` say nothing. */
  showMiddleLabel?: boolean | undefined
  showAllTicks?: boolean | undefined
  performanceStandardRule?: PerformanceStandardRule | undefined
  properties?: { readonly [Name in SliderSetting]?: FieldProperties[Name] | undefined } | undefined
  /** What is asked, for screen readers. */
  'aria-label'?: string | undefined
  style?: StyleProp<ViewStyle>
}

/** The usual width of a character in the labels. */
const CHARACTER = 7
/** What usually stands between a slider and the sides of the window; its own width is known once it's laid out. */
const SIDES = 64
/**
 * Least distance from one tick to the next when all are shown: 101 options have 100 steps, so they
 * need a width of more than 800.
 */
const CLOSEST_TICKS = 8

/**
 * These may leave the scale, as `choose` brings them back: with nothing chosen, ArrowLeft makes -2
 * of -1, which becomes 0.
 */
const KEYS: Readonly<Record<string, (place: number, last: number) => number>> = {
  ArrowRight: (place) => place + 1,
  ArrowUp: (place) => place + 1,
  ArrowLeft: (place) => place - 1,
  ArrowDown: (place) => place - 1,
  Home: () => 0,
  End: (_, last) => last,
}

/** Chooses one of some options that lie on a scale. */
export const Slider = <Value extends string | number>(props: SliderProps<Value>) => {
  const { value, translatedOptions: options, onChange, readOnly = false, hasError = false } = props
  const { showMiddleLabel = false, showAllTicks = false, performanceStandardRule, properties } = props
  const { applyStyle, getColor } = useTheme()
  const notes = useInputNotes('slider', props['aria-label'])
  const window = useWindowDimensions()
  const [width, setWidth] = useState(window.width - SIDES)

  const last = options.length - 1
  // Without options `last` is -1 and the place becomes 0, where nothing is found, so nothing is
  // reported. `readOnly` is checked here too because keys and accessibility actions don't pass
  // through the gesture.
  const choose = (place: number) => {
    const option = options[Math.max(0, Math.min(last, place))]
    if (option && !readOnly) onChange?.(option.value)
  }
  const { gesture, dragged } = useDragging({ width, last, choose, enabled: !readOnly })
  // The finger goes before the value until the drag ends. Both sides are compared as text, since a
  // stored "1" has to find the option 1; no match gives -1.
  const place = dragged ?? options.findIndex((option) => String(option.value) === asText(value))
  const chosen = options[place]
  // A value that the form no longer offers still shows.
  const text = chosen?.label ?? asText(value)

  const labels = options.map(({ label }) => label)
  // Room is counted in characters: a width of 322 at font scale 1 holds 46, at scale 2 only 23.
  const labelled = labelledOptions({
    labels,
    display: properties?.['slider-options-display'],
    showMiddleLabel,
    room: width / (CHARACTER * device.fontScale),
  })
  const emptyOptions = properties?.['show-empty-slider-options']
  // The form's setting goes before the prop, and any setting but "Show" leaves only the labelled
  // places marked.
  const hasAllTicks = (emptyOptions ? emptyOptions === 'Show' : showAllTicks) && width > last * CLOSEST_TICKS

  // `chosen` follows the finger, so the colour already changes during a drag.
  const earnedColor = getPerformanceStandardColor({ performanceStandardRule, value: chosen?.value })
  const wantedColor = earnedColor ?? properties?.['slider-fill-colour']
  // What the server calls a colour may be none.
  const color = wantedColor && processColor(wantedColor) ? wantedColor : getColor('text-brand-500')

  return (
    <View style={props.style}>
      <H4 aria-hidden style={applyStyle('text-center')}>
        {text || ' '}
      </H4>
      <GestureDetector gesture={gesture}>
        <View
          accessible
          accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
          // For an iPhone the role "slider" is none, and nobody could move it.
          accessibilityRole="adjustable"
          aria-disabled={readOnly}
          {...notes}
          aria-valuemax={Math.max(0, last)}
          aria-valuemin={0}
          aria-valuenow={Math.max(0, place)}
          aria-valuetext={text}
          onAccessibilityAction={({ nativeEvent }) => choose(place + (nativeEvent.actionName === 'increment' ? 1 : -1))}
          onKeyDown={(event: KeyDownEvent) => {
            // Home gives 0, so only undefined means a key without a use here. Such a key keeps its
            // usual effect, Tab for instance.
            const next = KEYS[event.nativeEvent.key]?.(place, last)
            if (next === undefined) return
            event.preventDefault()
            choose(next)
          }}
          onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
          style={applyStyle('h-11 justify-center')}
          tabIndex={readOnly ? -1 : 0}
        >
          <SliderTrack
            color={readOnly ? getColor('text-grayscale-500') : color}
            hasError={hasError}
            last={last}
            place={place}
            ticks={hasAllTicks ? [...labels.keys()] : labelled}
          />
        </View>
      </GestureDetector>
      <SliderLabels labels={labels} overhang={THUMB / 2} places={labelled} />
    </View>
  )
}
