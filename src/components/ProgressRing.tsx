/*
 * Draws progress as an arc over a full grey circle and tells screen readers the same value.
 */
import { View } from 'react-native'
import Svg, { Circle } from 'react-native-svg'

import { useTheme } from '@/theme'

interface ProgressRingProps {
  /** In whole percent. */
  progress: number
  size: number
  label: string
}

const WIDTH = 4

export const ProgressRing = ({ progress, size, label }: ProgressRingProps) => {
  const { getColor } = useTheme()
  // A stroke lies half on either side of its radius, so the width is taken off to fit the box:
  // size 44 gives radius 20, and 20 + 2 is half of 44.
  const radius = (size - WIDTH) / 2
  const around = 2 * Math.PI * radius
  const ring = { cx: size / 2, cy: size / 2, fill: 'none', r: radius, strokeWidth: WIDTH }
  // The dash is as long as the whole circle, and the offset hides what is left to do: of about
  // 125.7 around, 25 percent hides 94.2. The rotation starts the arc at the top.
  return (
    <View
      accessible
      aria-label={label}
      // Phones say how far it is only if they know of how much.
      aria-valuemax={100}
      aria-valuemin={0}
      aria-valuenow={progress}
      role="progressbar"
    >
      <Svg height={size} width={size}>
        <Circle {...ring} stroke={getColor('text-grayscale-600')} />
        <Circle
          {...ring}
          rotation={-90}
          originX={size / 2}
          originY={size / 2}
          stroke={getColor('text-brand-500')}
          strokeDasharray={around}
          strokeDashoffset={around * (1 - progress / 100)}
        />
      </Svg>
    </View>
  )
}
