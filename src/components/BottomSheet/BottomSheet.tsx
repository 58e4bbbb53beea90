import { BottomSheetModal, type BottomSheetModalProps, useBottomSheet } from '@gorhom/bottom-sheet'
import { observer } from 'mobx-react-lite'
import {
  type ComponentType,
  memo,
  type PropsWithChildren,
  type ReactNode,
  type RefObject,
  useContext,
  useEffect,
  useRef,
  useState,
} from 'react'
import {
  Keyboard,
  Platform,
  type StyleProp,
  type TextStyle,
  useWindowDimensions,
  View,
  type ViewProps,
  type ViewStyle,
} from 'react-native'
import { type SharedValue, useAnimatedReaction, useSharedValue } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { scheduleOnRN } from 'react-native-worklets'

import { styled, useTheme } from '@/theme'

import { ArrivalCover } from '../ArrivalCover'
import { COLUMN_WIDTH } from '../Column'
import { Divider } from '../Divider'
import { H2 } from '../texts'
import { CoveredContext, useIsCovered } from '../useIsCovered'
import { useBackdrop } from './backdrop'
import { BottomSheetScrollView } from './BottomSheetScrollView'
import { ModalHeader } from './ModalHeader'
import { newLayer } from './Layers'
import { useDialog } from './useDialog'
import { TypingContext, useKeyboardRoom } from './useKeyboardRoom'
import { LayersContext, useLayer } from './useLayer'

/** What screen readers call the sheet. */
type SheetName = { title: string } | { 'aria-label': string }

/** For a sheet whose screen is covered. It keeps all that it holds. */
const OUT_OF_REACH: ViewStyle = { opacity: 0, transform: [{ translateX: -10_000 }] }
const NoBackdrop = () => null

interface SheetProps extends Omit<BottomSheetModalProps, 'backdropComponent' | 'children'>, PropsWithChildren {
  /** With it the caller presents and closes the sheet. */
  bottomSheetRef?: RefObject<BottomSheetModal | null> | undefined
  title?: string | undefined
  'aria-label'?: string | undefined
  subtitle?: string | undefined
  titleStyle?: StyleProp<TextStyle>
  /** The "alternate" header has a close control, which leaves closing to `onDismiss` when that is given. */
  headerVariant?: 'default' | 'alternate' | undefined
  /** As wide as the window, for a sheet that belongs to something as wide. */
  fillsWidth?: boolean | undefined
  subHeader?: ReactNode
  showSeparator?: boolean | undefined
  /** Drawn above the sheet's own body, on what lies behind it. */
  headerPrefix?: ReactNode
  /** Receives the height of what stands above the children. */
  headerHeight?: SharedValue<number> | undefined
  /** Holds all of the sheet. Without it the sheet scrolls when it is higher than the window, as large texts make it. */
  SheetComponent?: ComponentType<ViewProps & { children: ReactNode }> | undefined
  sheetContentStyle?: StyleProp<ViewStyle>
  sheetContentProps?: object | undefined
  onLayout?: ViewProps['onLayout']
  /** Drawn in place of the dimming one. With null, what lies behind the sheet stays clear and can be used. */
  backdropComponent?: ReactNode
}

export type BottomSheetProps = SheetProps & SheetName

/** There is more of a sheet below the window's edge, for pulling it up. A browser scrolls there when an input gets the focus. */
const NOTHING_BELOW = Platform.OS === 'web' && { enableOverDrag: false, overDragResistanceFactor: 0 }

const widthIn = (window: number, fillsWidth = false) => (fillsWidth ? window : Math.min(window, COLUMN_WIDTH))

const Bar = styled(View, 'self-center w-10 h-1 my-2 rounded-full bg-brand-500')
const Handle = () => <Bar />
const HANDLE_HEIGHT = 20
// Where a screen reader finds the name of a sheet that doesn't show it.
const SpokenName = styled(View, 'absolute inset-x-0 top-0 h-11')
const Background = styled(View, 'bg-accent-700 rounded-t-xl')
const Content = styled(View, 'flex-grow pb-2 bg-accent-700')

const SheetBody = observer(
  ({
    title,
    'aria-label': label = title,
    subtitle,
    titleStyle,
    headerVariant = 'default',
    fillsWidth,
    subHeader,
    showSeparator = true,
    headerPrefix,
    headerHeight,
    SheetComponent = BottomSheetScrollView,
    sheetContentStyle,
    sheetContentProps,
    onLayout,
    onDismiss,
    enablePanDownToClose = true,
    handleComponent,
    backdropComponent,
    children,
  }: SheetProps) => {
    const { applyStyle } = useTheme()
    const close = useClose()
    const { top, bottom } = useSafeAreaInsets()
    const { height, width } = useWindowDimensions()
    const isCovered = useContext(CoveredContext)
    const takesOver = backdropComponent !== null
    const layer = useOpenLayer(takesOver, isCovered)
    const { ref: view, ...covering } = useLayer(layer)
    const isTyping = useKeyboardRoom()
    const hasCloseControl = title !== undefined && headerVariant === 'alternate'
    const pressClose = onDismiss ?? close
    const { name, dialog } = useDialog({
      view,
      // What stays beside the content of a screen is empty without a title.
      label: takesOver || title !== undefined ? label : undefined,
      takesOver,
      isClosable: !isCovered && (enablePanDownToClose || hasCloseControl),
      close: enablePanDownToClose ? close : pressClose,
    })
    const maxHeight = height - top - bottom - (handleComponent === null ? 0 : HANDLE_HEIGHT)

    return (
      <TypingContext value={isTyping}>
        <SheetComponent onLayout={onLayout} style={{ maxHeight }} {...sheetContentProps}>
          {headerPrefix}
          <Content ref={view} aria-label={label} {...covering} {...dialog} style={sheetContentStyle}>
            {title === undefined && Platform.OS !== 'web' && <SpokenName ref={name} accessible aria-label={label} />}
            <View onLayout={(event) => headerHeight?.set(event.nativeEvent.layout.height)}>
              {hasCloseControl && (
                <ModalHeader
                  onDismiss={pressClose}
                  subtitle={subtitle}
                  spokenTitle={label}
                  title={title}
                  titleRef={name}
                  titleStyle={titleStyle}
                />
              )}
              {title !== undefined && headerVariant === 'default' && (
                <H2 ref={name} style={[applyStyle('px-4 pt-2 pb-4'), titleStyle]}>
                  {title}
                </H2>
              )}
              {subHeader}
              {showSeparator && (title !== undefined || subHeader) && (
                <Divider style={[applyStyle('self-center'), { width: widthIn(width, fillsWidth) }]} />
              )}
            </View>
            {children}
            <ArrivalCover />
          </Content>
        </SheetComponent>
      </TypingContext>
    )
  },
)

/** A sheet that has yet to begin rising doesn't hear `close`. It's told again once it is open. */
function useClose() {
  const { close, animatedIndex } = useBottomSheet()
  const isWanted = useSharedValue(false)
  useAnimatedReaction(
    () => isWanted.get() && animatedIndex.get() === 0,
    (isStillOpen) => {
      if (!isStillOpen) return
      isWanted.set(false)
      scheduleOnRN(close)
    },
  )
  return () => {
    isWanted.set(true)
    close()
  }
}

/** The layer of a sheet, from its first drawing to its end. */
function useOpenLayer(takesOver: boolean, isCovered: boolean) {
  const layers = useContext(LayersContext)
  const [layer] = useState(() => {
    // It would open behind the keyboard of the screen below. Any later, an input of its own could have the focus.
    if (takesOver && Platform.OS !== 'web') Keyboard.dismiss()
    return newLayer(takesOver)
  })
  useEffect(() => {
    layers.add(layer)
    return () => layers.remove(layer)
  }, [layer, layers])
  useEffect(() => layers.setAside(layer, isCovered), [isCovered, layer, layers])
  return layer
}

/**
 * A sheet that slides up from the bottom and is as high as its content, unless `snapPoints` fix its height. What it
 * holds exists only while it's open. Inside a full-screen modal it needs a `BottomSheetModalProvider` of its own there.
 */
export const BottomSheet = memo(({ bottomSheetRef, backdropComponent, ...props }: BottomSheetProps) => {
  const { top, bottom } = useSafeAreaInsets()
  const { width } = useWindowDimensions()
  const ownRef = useRef<BottomSheetModal>(null)
  const margin = (width - widthIn(width, props.fillsWidth)) / 2
  const Backdrop = useBackdrop(backdropComponent, margin)
  const isCovered = useIsCovered()
  const { isInScreen } = useContext(LayersContext)
  const isAside = isCovered && !isInScreen

  return (
    <BottomSheetModal
      ref={bottomSheetRef ?? ownRef}
      // As one element for screen readers, as the presenter would have it, none of its content could be reached.
      accessible={false}
      accessibilityLabel={null}
      accessibilityRole={null}
      backdropComponent={isAside ? NoBackdrop : Backdrop}
      backgroundComponent={props.headerPrefix ? null : Background}
      bottomInset={bottom}
      containerStyle={isAside && OUT_OF_REACH}
      enableDynamicSizing={!props.snapPoints}
      handleComponent={Handle}
      keyboardBlurBehavior="restore"
      style={{ marginHorizontal: margin }}
      topInset={top}
      {...NOTHING_BELOW}
      {...props}
    >
      <CoveredContext value={isCovered}>
        <SheetBody {...props} backdropComponent={backdropComponent} />
      </CoveredContext>
    </BottomSheetModal>
  )
})
