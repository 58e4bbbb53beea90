import { useFocusEffect } from '@react-navigation/native'
import { observer } from 'mobx-react-lite'
import {
  Children,
  cloneElement,
  isValidElement,
  type PropsWithChildren,
  type ReactNode,
  useCallback,
  useEffect,
  useRef,
  useState,
} from 'react'
import {
  type LayoutChangeEvent,
  StatusBar,
  type StyleProp,
  Text,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native'
import Animated, {
  Extrapolation,
  interpolate,
  useAnimatedReaction,
  useAnimatedScrollHandler,
  useAnimatedStyle,
  useSharedValue,
} from 'react-native-reanimated'
import { SafeAreaView, type SafeAreaViewProps } from 'react-native-safe-area-context'
import { scheduleOnRN } from 'react-native-worklets'

import { useAppNavigation } from '@/navigation'
import { useOffline } from '@/offline'
import { device } from '@/platform/device'
import { lifecycle } from '@/platform/lifecycle'
import { useTheme } from '@/theme'

import { COLUMN, COLUMN_WIDTH } from './Column'
import { Divider } from './Divider'
import { fittingLines, fittingSize } from './fittingSize'
import { NavigationButton } from './NavigationButton'
import { OfflineStatusBar } from './OfflineStatusBar'
import { useRoomBelow } from './roomBelow'
import { Subtitle } from './texts'

interface HeaderProps {
  /** The title. */
  screenName?: string | undefined
  description?: string | undefined
  headerLeft?: ReactNode
  headerRight?: ReactNode
  /** Also lets Android's back button act. */
  showBackButton?: boolean | undefined
  /** The title is large at first, and small and centred once the content is scrolled; only then the left side shows. */
  collapsible?: boolean | undefined
  /** For a collapsible header. */
  headerStyle?: StyleProp<ViewStyle>
  /** Stands under the title: a search field, tabs. */
  subHeader?: ReactNode
  subHeaderStyle?: StyleProp<ViewStyle>
  hideSeparator?: boolean | undefined
}

interface ScreenContainerProps extends HeaderProps, Omit<SafeAreaViewProps, 'children' | 'edges'> {
  hideHeader?: boolean | undefined
  /** Takes the place of the whole header. */
  customHeader?: ReactNode
  /** In the place of going back. */
  onPressBack?: (() => void) | undefined
  /** Style of the content of whatever scrolls. */
  contentStyle?: StyleProp<ViewStyle>
  /** Covers the content, which then can't be used. The header can. */
  blockContent?: boolean | undefined
}

const clamp = (value: number, min: number, max: number) => {
  'worklet'
  return Math.min(max, Math.max(value, min))
}

/** Where the content stands under a collapsible header. The animation thread keeps it up to date. */
const useHeaderScroll = (collapsible: boolean) => {
  const headerHeight = useSharedValue(0)
  const scrollDistance = useSharedValue(0)
  const hasScrolled = useSharedValue(!collapsible)
  const scrolledAnim = useSharedValue(0)

  const onScroll = useAnimatedScrollHandler(({ contentSize, layoutMeasurement, contentOffset }) => {
    const restOfHeight = contentSize.height - layoutMeasurement.height
    const canCollapse = restOfHeight > headerHeight.value
    scrollDistance.value = canCollapse ? clamp(contentOffset.y, 0, restOfHeight) : 0
    hasScrolled.value = canCollapse && contentOffset.y > headerHeight.value
    scrolledAnim.value = clamp(restOfHeight, 0, 2 * headerHeight.value)
  })

  // Only the first height counts: a header that grows later must not shift the title under a resting finger.
  const onHeaderLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    if (headerHeight.get() === 0) headerHeight.set(nativeEvent.layout.height)
  }

  return { headerHeight, scrollDistance, hasScrolled, scrolledAnim, onScroll, onHeaderLayout }
}

type HeaderScroll = ReturnType<typeof useHeaderScroll>

const useTitleSizes = () => {
  const { getSize } = useTheme()
  const { isTablet } = device
  return {
    minFontSize: getSize(isTablet ? 'text-2xl' : 'text-lg'),
    maxFontSize: getSize(isTablet ? 'text-4xl' : 'text-3xl'),
    // A line as high as its letters would cut off what hangs below them.
    minLineHeight: getSize(isTablet ? 'leading-8' : 'leading-6'),
    maxLineHeight: getSize(isTablet ? 'leading-10' : 'leading-9'),
  }
}

/** The screen's edges, and a button; a title in the middle has one on either side. */
const BESIDE_LARGE_TITLE = 88
const BESIDE_FIXED_TITLE = 128
const SMALLEST_TITLE = 14
const LINE_HEIGHT = 1.4

const CollapsingTitle = ({ children, scroll }: { children: string; scroll: HeaderScroll }) => {
  const { applyStyle } = useTheme()
  const width = Math.min(useWindowDimensions().width, COLUMN_WIDTH)
  const sizes = useTitleSizes()
  const minFontSize = fittingSize(children, {
    least: SMALLEST_TITLE,
    most: sizes.minFontSize,
    width: width - BESIDE_FIXED_TITLE,
  })
  const maxFontSize = fittingSize(children, {
    least: sizes.minFontSize,
    most: sizes.maxFontSize,
    width: width - BESIDE_LARGE_TITLE,
  })
  const minLineHeight = Math.min(sizes.minLineHeight, LINE_HEIGHT * minFontSize)
  const maxLineHeight = Math.min(sizes.maxLineHeight, LINE_HEIGHT * maxFontSize)
  const { headerHeight, scrollDistance, hasScrolled, scrolledAnim } = scroll

  const style = useAnimatedStyle(() => {
    const height = headerHeight.value || 1
    const follow = (input: [number, number], output: [number, number]) =>
      interpolate(scrollDistance.value, input, output, Extrapolation.CLAMP)
    const comesBack: [number, number] = [height, scrolledAnim.value]
    return {
      fontSize: follow([0, height], [maxFontSize, minFontSize]),
      lineHeight: follow([0, height], [maxLineHeight, minLineHeight]),
      ...(hasScrolled.value
        ? {
            fontWeight: '500',
            opacity: follow(comesBack, [0, 1]),
            textAlign: 'center',
            transform: [{ translateY: follow(comesBack, [10, 0]) }],
          }
        : {
            fontWeight: '600',
            opacity: follow([height / 2, height], [1, 0]),
            textAlign: 'left',
            transform: [{ translateY: 0 }],
          }),
    }
  })

  return (
    <Animated.Text
      numberOfLines={1}
      role={children ? 'heading' : undefined}
      style={[applyStyle('flex-1 text-grayscale-50'), style]}
    >
      {children}
    </Animated.Text>
  )
}

/** A long one takes a second line, and more where the user wants large texts. */
const FixedTitle = ({ children }: { children: string }) => {
  const { applyStyle } = useTheme()
  const { minFontSize: most, minLineHeight } = useTitleSizes()
  const { width } = useWindowDimensions()
  const fontSize = fittingSize(children, {
    least: SMALLEST_TITLE,
    most,
    width: width - BESIDE_FIXED_TITLE,
    wraps: true,
  })
  return (
    <Text
      numberOfLines={fittingLines(2)}
      role={children ? 'heading' : undefined}
      style={[
        applyStyle('flex-1 py-1 text-center font-medium text-grayscale-50'),
        { fontSize, lineHeight: Math.min(minLineHeight, LINE_HEIGHT * fontSize) },
      ]}
    >
      {children}
    </Text>
  )
}

const Header = observer(
  ({
    screenName = '',
    description,
    headerLeft,
    headerRight,
    showBackButton = false,
    collapsible = false,
    headerStyle,
    subHeader,
    subHeaderStyle,
    hideSeparator = false,
    scroll,
    goBack,
  }: HeaderProps & { scroll: HeaderScroll; goBack: () => void }) => {
    const { applyStyle, getSize } = useTheme()
    const { trouble } = useOffline()
    const [hasScrolled, setScrolled] = useState(!collapsible)
    // By itself: the rest of `scroll` can't go to the animation thread.
    const scrolled = scroll.hasScrolled
    useAnimatedReaction(
      () => scrolled.value,
      (now, before) => {
        if (now !== before) scheduleOnRN(setScrolled, now)
      },
    )

    const backButton = showBackButton && (
      <NavigationButton icon="chevron-left" size={getSize('text-4xl')} style={applyStyle('-ml-4')} onPress={goBack} />
    )
    // The same before and after the title has shrunk, or the content would move by itself.
    const barHeight = Math.max(
      getSize('h-14'),
      getSize(device.isTablet ? 'leading-10' : 'leading-9') * device.fontScale,
    )
    const left = hasScrolled && (headerLeft ?? backButton)

    return (
      <View style={[applyStyle('w-full bg-accent-900'), collapsible && headerStyle]} onLayout={scroll.onHeaderLayout}>
        <OfflineStatusBar />
        <SafeAreaView edges={trouble ? [] : ['top']} style={applyStyle('w-full')}>
          <View
            style={[
              applyStyle('flex-row items-center min-h-14 px-4'),
              collapsible && [applyStyle(COLUMN), { height: barHeight }],
            ]}
          >
            {left}
            {collapsible ? (
              <CollapsingTitle scroll={scroll}>{screenName}</CollapsingTitle>
            ) : (
              <FixedTitle>{screenName}</FixedTitle>
            )}
            {/* As wide as the back button, so that the title stands in the middle. */}
            {headerRight ?? (left && <View style={applyStyle('w-14 -mr-4')} />)}
          </View>
          {Boolean(description) && <Subtitle style={applyStyle(`${COLUMN} px-4 pb-4`)}>{description}</Subtitle>}
          {subHeader && <View style={[applyStyle(`${COLUMN} px-4 pb-4`), subHeaderStyle]}>{subHeader}</View>}
          {!hideSeparator && <Divider />}
        </SafeAreaView>
      </View>
    )
  },
)

/**
 * The frame of every screen. It gives its scroll settings to its direct children, whose own settings of the same names
 * give way: what scrolls must be a direct child, and an animated one under a collapsible header.
 */
export const ScreenContainer = ({
  screenName = '',
  hideHeader = false,
  customHeader,
  onPressBack,
  style,
  contentStyle,
  blockContent = false,
  children,
  description,
  headerLeft,
  headerRight,
  showBackButton = false,
  collapsible = false,
  headerStyle,
  subHeader,
  subHeaderStyle,
  hideSeparator,
  ...frame
}: PropsWithChildren<ScreenContainerProps>) => {
  const { applyStyle } = useTheme()
  const navigation = useAppNavigation()
  const scroll = useHeaderScroll(collapsible)
  const roomBelow = useRoomBelow()
  const goBack = onPressBack ?? navigation.goBack

  // While the screen has the focus, Android's back button is its own: it never closes the app or skips `onPressBack`.
  const pressHardwareBack = useRef(() => {})
  useEffect(() => {
    pressHardwareBack.current = showBackButton ? goBack : () => {}
  })
  useFocusEffect(
    useCallback(
      () =>
        lifecycle.onHardwareBack(() => {
          pressHardwareBack.current()
          return true
        }),
      [],
    ),
  )

  const header = {
    screenName,
    description,
    headerLeft,
    headerRight,
    showBackButton,
    collapsible,
    headerStyle,
    subHeader,
    subHeaderStyle,
    hideSeparator,
  }
  const scrollProps = {
    // Room between the keyboard and the input that is typed in.
    bottomOffset: 20,
    contentContainerStyle: [applyStyle(COLUMN), contentStyle, roomBelow],
    indicatorStyle: 'white',
    scrollEventThrottle: 16,
    ...(collapsible && !hideHeader && { onScroll: scroll.onScroll }),
  }

  return (
    <View style={applyStyle('flex-1 bg-accent-900')}>
      <StatusBar barStyle="light-content" />
      <SafeAreaView
        edges={hideHeader ? ['top', 'left', 'right'] : ['left', 'right']}
        style={[applyStyle('flex-1'), style]}
        testID={screenName}
        {...frame}
      >
        {!hideHeader && (customHeader ?? <Header {...header} goBack={goBack} scroll={scroll} />)}
        <View style={applyStyle('flex-1')}>
          {Children.map(children, (child) => (isValidElement(child) ? cloneElement(child, scrollProps) : child))}
          {blockContent && <View style={applyStyle('absolute inset-0 z-10 bg-accent-900/50')} />}
        </View>
      </SafeAreaView>
    </View>
  )
}
