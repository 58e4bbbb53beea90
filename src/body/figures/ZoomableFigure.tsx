import { observer } from 'mobx-react-lite'
import { type ComponentRef, useEffect, useEffectEvent, useRef, useState } from 'react'
import { useWindowDimensions, View } from 'react-native'
import { GestureDetector } from 'react-native-gesture-handler'
import Animated from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { Icon, Touchable } from '@/components'
import { useFormRenderer } from '@/forms/entry'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import type { Figure, Region } from './drawFigure'
import { FigureDrawing } from './FigureDrawing'
import { regionAt } from './regionAt'
import { useZoom } from './useZoom'

const DRAWING = { width: 273, height: 445 }

interface ZoomableFigureProps {
  figure: Figure
  isSelected: (region: Region) => boolean
  onPress: (region: Region) => void
  /** A press opens something over the figure. */
  opensSomething?: boolean
  readOnly: boolean
  testID: string
}

/** Where the window ends. Android measures from below its status bar, so that is taken off everywhere. */
function useVisibleEnd() {
  const { height } = useWindowDimensions()
  const { top, bottom } = useSafeAreaInsets()
  return height - top - bottom
}

/**
 * A drawing of the body in a form. While it's enlarged, the form doesn't scroll. Screen readers pass over it: what it asks
 * for has to be found by searching, too.
 */
export const ZoomableFigure = observer(
  ({ figure, isSelected, onPress, opensSomething = false, readOnly, testID }: ZoomableFigureProps) => {
    const { applyStyle, getColor, getSize } = useTheme()
    const { t } = useTranslation()
    const openForm = useFormRenderer()
    const [width, setWidth] = useState(DRAWING.width)
    const frame = useRef<ComponentRef<typeof View>>(null)
    const end = useVisibleEnd()
    /** How far the drawing reaches below what can be seen. */
    const [hidden, setHidden] = useState(0)
    const { gesture, style, showWhole } = useZoom<Region>({
      drawing: DRAWING,
      frame: { width, height: DRAWING.height },
      targetAt: ({ x, y }, scale) => {
        const points = Math.min(DRAWING.width / figure.width, DRAWING.height / figure.height)
        return regionAt(figure, [x / points + figure.width / 2, y / points + figure.height / 2], scale * points)
      },
      onPress: (region) => !readOnly && onPress(region),
      opensSomething,
      onZoomed: (isLarger) => {
        openForm.setScrollEnabled(!isLarger)
        // Nothing can be scrolled into view from now on, so the way back has to be in sight.
        frame.current?.measureInWindow((_x, y) => setHidden(Math.max(0, y + DRAWING.height - end)))
      },
    })

    // The form also scrolls again when it leads somewhere else.
    const { scrollEnabled } = openForm
    const shrink = useEffectEvent(showWhole)
    useEffect(() => {
      if (scrollEnabled) shrink()
    }, [scrollEnabled])

    return (
      <View
        ref={frame}
        style={applyStyle('w-full my-2')}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      >
        <GestureDetector gesture={gesture}>
          <View
            aria-hidden
            collapsable={false}
            style={[applyStyle('items-center overflow-hidden'), { height: DRAWING.height }]}
            testID={testID}
          >
            <Animated.View shouldRasterizeIOS style={[DRAWING, style]}>
              <FigureDrawing figure={figure} isSelected={isSelected} {...DRAWING} />
            </Animated.View>
          </View>
        </GestureDetector>
        {!scrollEnabled && (
          <Touchable
            aria-label={t('form.body-area.show-whole')}
            style={[applyStyle('absolute right-0 p-4'), { bottom: hidden }]}
            onPress={() => openForm.setScrollEnabled(true)}
          >
            <Icon color={getColor('text-grayscale-50')} name="arrow-collapse" size={getSize('w-6')} />
          </Touchable>
        )}
      </View>
    )
  },
)
