import { useEffect, useEffectEvent, useState } from 'react'
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { scheduleOnRN } from 'react-native-worklets'

import { styled, useTheme } from '@/theme'

import { useAnnouncement } from './announce'
import { Toastie, type ToastieProps } from './Toastie'

interface ToastieModalProps extends Omit<ToastieProps, 'dismissableOnPress'> {
  visible: boolean
  setVisible: (isVisible: boolean) => void
  /** Milliseconds until it hides itself; without it, it stays until it is closed. */
  duration?: number | undefined
  /** The tab bar already stands clear of the system's own bar. */
  screenHasTabs?: boolean | undefined
}

const SLIDE = 500

const Layer = styled(Animated.View, 'absolute top-full left-4 right-4 z-50')

/** Slides a notice up over the bottom edge of whatever it is placed in. */
export const ToastieModal = ({ visible, setVisible, duration, screenHasTabs, ...toast }: ToastieModalProps) => {
  const { getSize } = useTheme()
  const { bottom } = useSafeAreaInsets()
  const [isDrawn, setIsDrawn] = useState(visible)
  const height = useSharedValue(0)
  const raised = useSharedValue(0)
  const margin = Math.max(getSize('m-4'), screenHasTabs ? 0 : bottom)

  // While it's hidden there is nothing that a screen reader or the keyboard could find.
  if (visible && !isDrawn) setIsDrawn(true)

  useEffect(() => {
    raised.set(
      withTiming(visible ? 1 : 0, { duration: SLIDE }, (isFinished) => {
        if (isFinished && !visible) scheduleOnRN(setIsDrawn, false)
      }),
    )
  }, [raised, visible])

  useAnnouncement(visible ? [toast.title, toast.subtitle].filter(Boolean).join('. ') : undefined)

  const hide = useEffectEvent(() => setVisible(false))
  useEffect(() => {
    if (!visible || duration === undefined) return undefined
    const timer = setTimeout(() => hide(), duration + SLIDE)
    return () => clearTimeout(timer)
  }, [duration, visible])

  const rising = useAnimatedStyle(() => ({
    opacity: raised.get(),
    transform: [{ translateY: -raised.get() * (height.get() + margin) }],
  }))

  return (
    <Layer pointerEvents="box-none" style={rising}>
      {isDrawn && (
        <Toastie
          {...toast}
          dismissableOnPress={() => setVisible(false)}
          onLayout={(event) => height.set(event.nativeEvent.layout.height)}
        />
      )}
    </Layer>
  )
}
