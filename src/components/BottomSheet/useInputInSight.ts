import { useRef } from 'react'
import {
  type LayoutChangeEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type ScrollViewInstance,
  TextInput,
  type ViewProps,
} from 'react-native'

import { device } from '@/platform/device'

/** Below the input, for what is wrong with it. */
const MARGIN = 32

/**
 * For what scrolls in a sheet. The input that somebody types in still shows when the keyboard has taken room from the
 * sheet: Android sees to that by itself, iPhones don't.
 */
export const useInputInSight = (onLayout: ViewProps['onLayout']) => {
  const ref = useRef<ScrollViewInstance>(null)
  const offset = useRef(0)
  return {
    ref,
    keyboardShouldPersistTaps: 'handled' as const,
    scrollEventThrottle: 16,
    onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
      offset.current = nativeEvent.contentOffset.y
    },
    onLayout(event: LayoutChangeEvent) {
      onLayout?.(event)
      const { height } = event.nativeEvent.layout
      const content = ref.current?.getInnerViewRef()
      if (!content || device.platform !== 'ios') return
      TextInput.State.currentlyFocusedInput()?.measureLayout(content, (_left, top, _width, inputHeight) => {
        const lowest = top + inputHeight + MARGIN - height
        if (lowest > offset.current) ref.current?.scrollTo({ y: lowest })
      })
    },
  }
}
