import { type RefObject, useRef, useState } from 'react'
import { View } from 'react-native'
import { GestureDetector, usePanGesture } from 'react-native-gesture-handler'
import Svg, { Path, Rect } from 'react-native-svg'

import { pathOf, type Point, SIGNATURE, type Stroke } from './strokes'

interface SignaturePadProps {
  /** On the screen. Its height follows. */
  width: number
  label: string
  strokes: readonly Stroke[]
  onStroke: (stroke: Stroke) => void
  /** Gives the picture. */
  picture: RefObject<Svg | null>
}

const PEN = {
  fill: 'none',
  stroke: '#111111',
  strokeLinecap: 'round',
  strokeLinejoin: 'round',
  strokeWidth: 4,
} as const

/** Paper to sign on. */
export const SignaturePad = ({ width, label, strokes, onStroke, picture }: SignaturePadProps) => {
  const [stroke, setStroke] = useState<Stroke>([])
  // A dot ends before it's drawn.
  const latest = useRef(stroke)
  const show = (points: Stroke) => {
    latest.current = points
    setStroke(points)
  }
  const scale = width / SIGNATURE.width
  const draw = ({ x, y }: Point) => show([...latest.current, { x: x / scale, y: y / scale }])
  // From its first move on, nothing else gets the touch: the dialog around the paper would scroll. Touches that React
  // Native tells of are placed within whatever lies under the finger, so a line that left the paper came back elsewhere.
  const pen = usePanGesture({
    disableReanimated: true,
    maxPointers: 1,
    minDistance: 0,
    onActivate: draw,
    onBegin: draw,
    onFinalize() {
      if (latest.current.length > 0) onStroke(latest.current)
      show([])
    },
    onUpdate: draw,
  })
  return (
    <GestureDetector gesture={pen}>
      <View
        accessible
        aria-label={label}
        role="img"
        style={{ height: SIGNATURE.height * scale, width }}
        testID="signature-pad"
      >
        <Svg
          ref={picture}
          height="100%"
          pointerEvents="none"
          viewBox={`0 0 ${SIGNATURE.width} ${SIGNATURE.height}`}
          width="100%"
        >
          <Rect fill="#FFFFFF" height={SIGNATURE.height} width={SIGNATURE.width} />
          {[...strokes, stroke].map((drawn, index) => (
            // oxlint-disable-next-line react/no-array-index-key -- strokes are only ever added
            <Path key={index} d={pathOf(drawn)} {...PEN} />
          ))}
        </Svg>
      </View>
    </GestureDetector>
  )
}
