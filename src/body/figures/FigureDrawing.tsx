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

interface Part {
  /** The region's place in the figure, or that of the first one. */
  index: number
  path: string
  /** Only a selected region is a part of its own. */
  selected?: Region
}

/** Regions that follow each other and look the same are drawn as one: a form can hold many figures. */
const partsOf = ({ regions }: Figure, isSelected: (region: Region) => boolean) => {
  const parts: Part[] = []
  for (const [index, region] of regions.entries()) {
    const path = region.shapes.map((shape) => shape.path).join('')
    const last = parts.at(-1)
    if (isSelected(region)) parts.push({ index, path, selected: region })
    else if (last && !last.selected) last.path += path
    else parts.push({ index, path })
  }
  return parts
}

/** It takes no touches: `regionAt` finds what a finger means. */
export const FigureDrawing = ({ figure, width, height, isSelected }: FigureDrawingProps) => {
  const { getColor } = useTheme()
  // On a web page, the gradients of all drawings share their ids.
  const drawing = useId()
  const gradientOf = (index: number) => `${drawing}-${index}`
  const parts = partsOf(figure, isSelected)
  return (
    <Svg
      fill="none"
      height={height}
      pointerEvents="none"
      viewBox={`0 0 ${figure.width} ${figure.height}`}
      width={width}
    >
      <Defs>
        {parts.map(
          ({ index, selected }) => selected && <Highlight key={index} id={gradientOf(index)} region={selected} />,
        )}
      </Defs>
      {parts.map(({ index, path, selected }) => (
        <Path key={index} d={path} fill={selected ? `url(#${gradientOf(index)})` : getColor('bg-accent-900')} />
      ))}
      <Path d={figure.outline} fill={getColor('bg-accent-500')} />
    </Svg>
  )
}
