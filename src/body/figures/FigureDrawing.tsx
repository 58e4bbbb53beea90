import { memo, useId } from 'react'
import Svg, { Defs, LinearGradient, Path, Stop } from 'react-native-svg'

import { useTheme } from '@/theme'

import type { Figure, Region } from './drawFigure'

interface FigureDrawingProps {
  figure: Figure
  width: number
  height: number
  isSelected: (region: Region) => boolean
}

/** From the top of a region to its bottom; of two shapes, the first counts. */
const Highlight = memo(function Highlight({ id, region: { shapes } }: { id: string; region: Region }) {
  const [first] = shapes
  if (!first) return null
  const { box } = first
  const middle = (box.left + box.right) / 2
  return (
    <LinearGradient gradientUnits="userSpaceOnUse" id={id} x1={middle} x2={middle} y1={box.top} y2={box.bottom}>
      <Stop offset={0} stopColor="#E63C59" />
      <Stop offset={1} stopColor="#EC7962" />
    </LinearGradient>
  )
})

const Area = memo(function Area({ region: { shapes }, fill }: { region: Region; fill: string }) {
  return <Path d={shapes.map(({ path }) => path).join('')} fill={fill} />
})

/** It takes no touches: `regionAt` finds what a finger means. */
export const FigureDrawing = ({ figure, width, height, isSelected }: FigureDrawingProps) => {
  const { getColor } = useTheme()
  // On a web page, the gradients of all drawings share their ids.
  const drawing = useId()
  const gradientOf = (index: number) => `${drawing}-${index}`
  return (
    <Svg
      fill="none"
      height={height}
      pointerEvents="none"
      viewBox={`0 0 ${figure.width} ${figure.height}`}
      width={width}
    >
      <Defs>
        {figure.regions.map((region, index) => (
          // oxlint-disable-next-line react/no-array-index-key -- a figure never changes
          <Highlight key={index} id={gradientOf(index)} region={region} />
        ))}
      </Defs>
      {figure.regions.map((region, index) => (
        <Area
          // oxlint-disable-next-line react/no-array-index-key
          key={index}
          fill={isSelected(region) ? `url(#${gradientOf(index)})` : getColor('bg-accent-900')}
          region={region}
        />
      ))}
      <Path d={figure.outline} fill={getColor('bg-accent-500')} />
    </Svg>
  )
}
