import { type PropsWithChildren, type ReactNode, useRef } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import ReanimatedSwipeable, { type SwipeableMethods } from 'react-native-gesture-handler/ReanimatedSwipeable'
import Animated, { Extrapolation, interpolate, type SharedValue, useAnimatedStyle } from 'react-native-reanimated'

import { useTheme } from '@/theme'

import { Touchable } from './Touchable'

interface SwipeableRowProps {
  rowStyle?: StyleProp<ViewStyle>
  /** Lies behind the row and shows when it is swiped to the right. */
  leftAction?: ReactNode
  leftActionStyle?: StyleProp<ViewStyle>
  leftActionOnPress?: (() => void) | undefined
  /** The same for a swipe to the left. */
  rightAction?: ReactNode
  rightActionStyle?: StyleProp<ViewStyle>
  rightActionOnPress?: (() => void) | undefined
}

/** All in points. */
const OPENS_AFTER = 40
const ACTION_WIDTH = 80
const ACTION_STARTS_OFF = 40

interface ActionProps extends PropsWithChildren {
  side: 'left' | 'right'
  /** How far the row has been dragged; below 0 to the left. */
  drag: SharedValue<number>
  style: StyleProp<ViewStyle>
  /** Who comes by keyboard can't swipe: the row opens and closes by itself. */
  onFocus: () => void
  onBlur: () => void
  onPress: () => void
}

const Action = ({ side, drag, style, children, ...touchable }: ActionProps) => {
  const { applyStyle } = useTheme()
  const away = side === 'left' ? -ACTION_STARTS_OFF : ACTION_STARTS_OFF
  const slide = useAnimatedStyle(() => ({
    transform: [{ translateX: interpolate(Math.abs(drag.value), [0, ACTION_WIDTH], [away, 0], Extrapolation.CLAMP) }],
  }))
  return (
    <Touchable style={[applyStyle('h-full'), { minWidth: ACTION_WIDTH }, style]} {...touchable}>
      <Animated.View style={slide}>{children}</Animated.View>
    </Touchable>
  )
}

/** A row that is swiped aside to reveal an action on either side. */
export const SwipeableRow = ({
  rowStyle,
  leftAction,
  leftActionStyle,
  leftActionOnPress,
  rightAction,
  rightActionStyle,
  rightActionOnPress,
  children,
}: PropsWithChildren<SwipeableRowProps>) => {
  const row = useRef<SwipeableMethods>(null)
  const close = () => row.current?.close()
  const closeAnd = (press: (() => void) | undefined) => () => {
    close()
    press?.()
  }
  return (
    <ReanimatedSwipeable
      ref={row}
      leftThreshold={OPENS_AFTER}
      overshootLeft={false}
      overshootRight={false}
      renderLeftActions={(_progress, drag) =>
        leftAction && (
          <Action
            drag={drag}
            side="left"
            style={leftActionStyle}
            onBlur={close}
            onFocus={() => row.current?.openLeft()}
            onPress={closeAnd(leftActionOnPress)}
          >
            {leftAction}
          </Action>
        )
      }
      renderRightActions={(_progress, drag) =>
        rightAction && (
          <Action
            drag={drag}
            side="right"
            style={rightActionStyle}
            onBlur={close}
            onFocus={() => row.current?.openRight()}
            onPress={closeAnd(rightActionOnPress)}
          >
            {rightAction}
          </Action>
        )
      }
      rightThreshold={OPENS_AFTER}
    >
      <View style={rowStyle}>{children}</View>
    </ReanimatedSwipeable>
  )
}
