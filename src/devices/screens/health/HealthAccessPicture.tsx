/*
 * Draws a phone with a heart and a column of switches that are on, scaled from a 320 by 280 view
 * box. The rows are drawn in three passes over the same positions, and the knobs come last because
 * later shapes cover earlier ones.
 */
import Svg, { Circle, Path, Rect } from 'react-native-svg'

import { useTheme } from '@/theme'

/**
 * The top of each switch, also its React key, so no two may be equal. At 120, line, switch and
 * knob all centre on 130.
 */
const ROWS = [120, 156, 192, 228]

/** A phone that asks what it may share. Decoration. */
export const HealthAccessPicture = () => {
  const { getColor } = useTheme()
  const screen = getColor('text-accent-700')
  const frame = getColor('text-grayscale-500')
  const line = getColor('text-grayscale-600')
  const on = getColor('text-success-500')
  const heart = getColor('text-danger-400')
  return (
    <Svg aria-hidden height="100%" viewBox="0 0 320 280" width="100%">
      <Rect fill={screen} height={300} rx={28} stroke={frame} strokeWidth={4} width={180} x={70} y={8} />
      <Rect fill={frame} height={6} rx={3} width={44} x={138} y={22} />
      <Path
        d="M160 92c-22-14-32-25-32-37 0-9 7-15 15-15 7 0 13 4 17 11 4-7 10-11 17-11 8 0 15 6 15 15 0 12-10 23-32 37z"
        fill={heart}
      />
      {ROWS.map((top, index) => (
        <Rect key={top} fill={line} height={8} rx={4} width={index % 2 ? 64 : 84} x={92} y={top + 6} />
      ))}
      {ROWS.map((top) => (
        <Rect key={top} fill={on} height={20} rx={10} width={36} x={192} y={top} />
      ))}
      {ROWS.map((top) => (
        <Circle key={top} cx={218} cy={top + 10} fill="white" r={8} />
      ))}
    </Svg>
  )
}
