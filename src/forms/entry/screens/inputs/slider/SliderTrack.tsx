/*
 * Draws the line, its filled part, the ticks and the thumb from a place alone, without state or
 * touches of its own. Ticks and thumb are set in percent of an inner view that is one thumb
 * narrower than the line, so the thumb never hangs over an end.
 */
import { View } from 'react-native'

import { useTheme } from '@/theme'

interface SliderTrackProps {
  /** Of the chosen option; -1 for none. */
  place: number
  /**
   * Index of the last option: 0 for a single one, -1 for none.
   */
  last: number
  /** The places with a mark. */
  ticks: readonly number[]
  color: string
  hasError: boolean
}

/**
 * Dragging and the labels' overhang reckon with it too, so finger, thumb and labels stay aligned
 * when it changes.
 */
export const THUMB = 28

/** The line of a slider. Its thumb is empty as long as nothing is chosen. */
export const SliderTrack = ({ place, last, ticks, color, hasError }: SliderTrackProps) => {
  const { applyStyle, getColor } = useTheme()
  const isChosen = place >= 0
  // Place 2 of 4 gives 50%. Nothing chosen stands at the start, and a single option doesn't divide
  // by zero.
  const at = (step: number) => `${last > 0 ? (Math.max(0, step) / last) * 100 : 0}%` as const
  const thumbColors = isChosen
    ? { backgroundColor: color, borderColor: getColor('text-grayscale-50') }
    : { backgroundColor: getColor('text-accent-700'), borderColor: getColor('text-grayscale-400') }

  return (
    <View style={applyStyle(`h-2 rounded-full ${hasError ? 'bg-danger-500' : 'bg-grayscale-700'}`)}>
      <View style={[applyStyle('h-2'), { marginHorizontal: THUMB / 2 }]}>
        <View
          style={[
            applyStyle('absolute h-2 rounded-l-full'),
            { backgroundColor: color, left: -THUMB / 2, paddingLeft: THUMB / 2, width: at(place) },
          ]}
        />
        {ticks.map((tick) => (
          <View
            key={tick}
            style={[applyStyle('absolute top-0.5 w-1 h-1 -ml-0.5 rounded-full bg-grayscale-300'), { left: at(tick) }]}
          />
        ))}
        <View
          style={[
            applyStyle('absolute rounded-full border-2'),
            { height: THUMB, left: at(place), marginLeft: -THUMB / 2, top: 4 - THUMB / 2, width: THUMB },
            thumbColors,
          ]}
        />
      </View>
    </View>
  )
}
