import { useEffect, useEffectEvent, useState } from 'react'
import {
  useCompetingGestures,
  usePanGesture,
  usePinchGesture,
  useSimultaneousGestures,
  useTapGesture,
} from 'react-native-gesture-handler'
import { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated'
import { scheduleOnRN } from 'react-native-worklets'

import { moveTo, nextStep, type Size, WHOLE, type Zoom, zoomTo } from './zoom'

interface Zoomable<Target> {
  drawing: Size
  frame: Size
  /** What lies under a place of the drawing, from its middle, at this zoom. */
  targetAt: (place: { x: number; y: number }, scale: number) => Target | undefined
  onPress: (target: Target) => void
  /** A press opens something over the drawing, which would get the second tap of a double tap. So it waits for that. */
  opensSomething: boolean
  /** Told when the zoom has changed, but not while fingers still change it. */
  onZoomed: (isEnlarged: boolean) => void
}

/** Two taps within this time, in milliseconds, and as near to each other, in points, are a double tap. */
const DOUBLE_TAP = { time: 300, distance: 30 }

interface Tap<Target> {
  target: Target | undefined
  finger: { x: number; y: number }
}

/** Gives the first of two taps with the second one. `isOneTarget` tells that two on different targets are none. */
function watchTaps<Target>() {
  let last: (Tap<Target> & { time: number }) | undefined
  return (tap: Tap<Target>, isOneTarget: boolean) => {
    const time = Date.now()
    const isSecond =
      last !== undefined &&
      (last.target === tap.target || !isOneTarget) &&
      time - last.time <= DOUBLE_TAP.time &&
      Math.hypot(tap.finger.x - last.finger.x, tap.finger.y - last.finger.y) <= DOUBLE_TAP.distance
    const first = isSecond ? last : undefined
    // A third tap begins anew.
    last = isSecond ? undefined : { ...tap, time }
    return first
  }
}

/**
 * A drawing that two fingers and double taps enlarge, and that one finger moves once it's larger; before that, the finger
 * scrolls what is around it.
 *
 * A tap counts at once, unless it `opensSomething`. So a double tap presses its target twice, which takes the first back.
 */
export function useZoom<Target>({ drawing, frame, targetAt, onPress, opensSomething, onZoomed }: Zoomable<Target>) {
  const zoom = useSharedValue<Zoom>(WHOLE)
  const [isEnlarged, setEnlarged] = useState(false)
  const [findFirstTap] = useState(watchTaps<Target>)
  /** The target of a tap that may become a double tap. */
  const [waiting, setWaiting] = useState<{ target: Target | undefined }>()
  const press = (target: Target | undefined) => target !== undefined && onPress(target)
  const pressWaiting = useEffectEvent(() => press(waiting?.target))
  useEffect(() => {
    const timer = waiting && setTimeout(() => pressWaiting(), DOUBLE_TAP.time)
    return () => clearTimeout(timer)
  }, [waiting])

  const settle = (scale: number) => {
    setEnlarged(scale > 1)
    onZoomed(scale > 1)
  }
  const showWhole = () => {
    if (!isEnlarged) return
    zoom.set(withTiming(WHOLE))
    settle(1)
  }
  // A figure that goes away leaves nobody behind who could shrink it.
  const leave = useEffectEvent(() => isEnlarged && onZoomed(false))
  useEffect(() => () => void leave(), [])

  const fromMiddle = (x: number, y: number) => {
    'worklet'
    return { x: x - frame.width / 2, y: y - frame.height / 2 }
  }

  // Version 3.3 of the gestures loses this setting of their detector at its next drawing.
  const leavingScroll = <Settings extends object>(settings: Settings): Settings => ({
    ...settings,
    touchAction: isEnlarged ? 'none' : 'pan-y',
  })
  const tap = useTapGesture(
    leavingScroll({
      runOnJS: true,
      onActivate: (event) => {
        const finger = fromMiddle(event.x, event.y)
        const { scale, x, y } = zoom.get()
        const target = targetAt({ x: (finger.x - x) / scale, y: (finger.y - y) / scale }, scale)
        // Who marks neighbouring areas is quick.
        const first = findFirstTap({ target, finger }, !opensSomething)
        if (opensSomething) setWaiting(first ? undefined : { target })
        else press(first ? first.target : target)
        if (!first) return

        const next = zoomTo(zoom.get(), nextStep(scale), finger)
        zoom.set(withTiming(moveTo(next, drawing, frame)))
        settle(next.scale)
      },
    }),
  )
  const pinch = usePinchGesture(
    leavingScroll({
      onUpdate: ({ scaleChange, focalX, focalY }) => {
        'worklet'
        const closer = zoomTo(zoom.value, zoom.value.scale * scaleChange, fromMiddle(focalX, focalY))
        zoom.value = moveTo(closer, drawing, frame)
      },
      onDeactivate: () => {
        'worklet'
        scheduleOnRN(settle, zoom.value.scale)
      },
    }),
  )
  const pan = usePanGesture(
    leavingScroll({
      averageTouches: true,
      minPointers: isEnlarged ? 1 : 2,
      onUpdate: ({ changeX, changeY }) => {
        'worklet'
        const { scale, x, y } = zoom.value
        zoom.value = moveTo({ scale, x: x + changeX, y: y + changeY }, drawing, frame)
      },
    }),
  )
  const style = useAnimatedStyle(() => {
    const { scale, x, y } = zoom.value
    return { transform: [{ translateX: x }, { translateY: y }, { scale }] }
  })
  return { gesture: useCompetingGestures(tap, useSimultaneousGestures(pinch, pan)), style, showWhole }
}
