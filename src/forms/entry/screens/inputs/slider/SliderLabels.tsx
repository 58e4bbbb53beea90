import { View } from 'react-native'

import { Fine } from '@/components'
import { useTheme } from '@/theme'

interface SliderLabelsProps {
  labels: readonly string[]
  /** Those of the labels that stand there, in order. */
  places: readonly number[]
  /** How far the first and the last label reach over the ends of the scale. */
  overhang: number
}

/** So few characters stand in the middle under their place, also at the ends. */
const NARROW = 4

/** Labels under their places on a scale, each as wide as its neighbours leave it. */
export const SliderLabels = ({ labels, places, overhang }: SliderLabelsProps) => {
  const { applyStyle } = useTheme()
  const last = Math.max(1, labels.length - 1)
  const spans = spansOf(places, last)
  return (
    <View aria-hidden style={[applyStyle('flex-row'), { marginHorizontal: overhang }]}>
      {spans.map(({ place, start, end }, index) => {
        const side =
          place === 0 ? 'self-start text-left' : place === last ? 'self-end text-right' : 'self-center text-center'
        const isNarrow = labels[place]!.length <= NARROW
        return (
          <View
            key={place}
            style={{
              marginLeft: percent(start - (spans[index - 1]?.end ?? 0), last),
              width: percent(end - start, last),
            }}
          >
            <Fine
              style={[
                applyStyle(`${side} text-grayscale-300`),
                isNarrow && [applyStyle('text-center'), { minWidth: 2 * overhang }],
                place === 0 && { marginLeft: -overhang },
                place === last && { marginRight: -overhang },
              ]}
            >
              {labels[place]}
            </Fine>
          </View>
        )
      })}
    </View>
  )
}

/** A label reaches half the way to its nearer neighbour, on both sides alike so that it stays under its place. */
const spansOf = (places: readonly number[], last: number) =>
  places.map((place, index) => {
    const before = place === 0 ? Infinity : place - (places[index - 1] ?? -place)
    const after = place === last ? Infinity : (places[index + 1] ?? 2 * last - place) - place
    const reach = Math.min(before, after) / 2
    return { place, start: Math.max(0, place - reach), end: Math.min(last, place + reach) }
  })

const percent = (part: number, whole: number) => `${(part / whole) * 100}%` as const
