import { type RefObject, useState } from 'react'
import { type GestureResponderEvent, View } from 'react-native'
import Svg, { Path, Rect } from 'react-native-svg'

import { pathOf, SIGNATURE, type Stroke } from './strokes'

interface SignaturePadProps {
  /** On the screen. Its height follows. */
  width: number
  label: string
  strokes: readonly Stroke[]
  onStroke: (stroke: Stroke) => void
  /** Gives the picture. */
  picture: RefObject<Svg | null>
}

/** A browser would scroll with the finger, and has no such style for phones. */
const NO_SCROLLING: object = { touchAction: 'none' }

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
  const scale = width / SIGNATURE.width
  const draw = ({ nativeEvent: { locationX, locationY } }: GestureResponderEvent) =>
    setStroke((drawn) => [...drawn, { x: locationX / scale, y: locationY / scale }])
  const finish = () => {
    if (stroke.length > 0) onStroke(stroke)
    setStroke([])
  }
  return (
    <View
      aria-label={label}
      role="img"
      style={[{ height: SIGNATURE.height * scale, width }, NO_SCROLLING]}
      testID="signature-pad"
      onMoveShouldSetResponder={() => true}
      onResponderGrant={draw}
      onResponderMove={draw}
      onResponderRelease={finish}
      onResponderTerminate={finish}
      onResponderTerminationRequest={() => false}
      onStartShouldSetResponder={() => true}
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
  )
}
