import { type PropsWithChildren, useEffect } from 'react'
import { Platform, ScrollView, type StyleProp, type ViewStyle } from 'react-native'
import { GestureHandlerRootView } from 'react-native-gesture-handler'
import { KeyboardAvoidingView } from 'react-native-keyboard-controller'
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated'
import { SafeAreaView } from 'react-native-safe-area-context'

import type { WindowProps } from '@/platform/window'
import { styled, useTheme } from '@/theme'

import { ArrivalCover } from './ArrivalCover'
import { CloseButton } from './CloseButton'
import { ScreenWindow } from './ScreenWindow'
import { Dialog, H1 } from './texts'

/** What screen readers call the dialog. */
type DialogName = { title: string | undefined } | { 'aria-label': string }

interface DialogProps extends Omit<WindowProps, 'visible'> {
  isVisible: boolean
  title?: string | undefined
  description?: string | undefined
  /** Without it the dialog has no close control: one of its buttons closes it. */
  handleClose?: (() => void) | undefined
  /** The dimmed layer around the card. */
  outerStyle?: StyleProp<ViewStyle>
  /** The card. */
  innerStyle?: StyleProp<ViewStyle>
  animationEnabled?: boolean
}

type ModalProps = DialogProps & DialogName

// React Native's own hears nothing of the keyboard in Android's window for a modal.
const Backdrop = styled(KeyboardAvoidingView, 'flex-1 bg-accent-900/80')
// Apart from the backdrop, whose bottom padding belongs to the keyboard. In Android's window, gestures need a root.
const Inset = styled(GestureHandlerRootView, 'flex-1 p-4')
const Area = styled(SafeAreaView, 'flex-1')
const Card = styled(Animated.View, 'w-full md:max-w-[500px] bg-accent-700 rounded-lg p-6 gap-2')

const HIDDEN_SCALE = 0.5
const elastic = { duration: 250, easing: Easing.in(Easing.elastic(1)) }

export const Modal = ({
  isVisible,
  title,
  'aria-label': label = title,
  description,
  handleClose,
  outerStyle,
  innerStyle,
  animationEnabled = true,
  children,
  ...window
}: PropsWithChildren<ModalProps>) => {
  const { applyStyle, getColor } = useTheme()
  const scale = useSharedValue(isVisible ? 1 : HIDDEN_SCALE)
  const scaling = useAnimatedStyle(() => ({ transform: [{ scale: scale.value }] }))

  useEffect(() => {
    scale.set(withTiming(isVisible ? 1 : HIDDEN_SCALE, elastic))
  }, [isVisible, scale])

  return (
    <ScreenWindow
      aria-label={label}
      transparent
      visible={isVisible}
      // In a browser this is the Escape key. Android's back button leaves a dialog open, so that nobody skips it unread.
      onRequestClose={Platform.OS === 'web' ? handleClose : undefined}
      {...window}
    >
      <Backdrop behavior="padding">
        <Inset style={outerStyle}>
          <Area>
            <ScrollView
              alwaysBounceVertical={false}
              contentContainerStyle={applyStyle('flex-grow items-center justify-center')}
              keyboardShouldPersistTaps="handled"
            >
              <Card style={[innerStyle, animationEnabled && scaling]}>
                {title !== undefined && <H1 style={handleClose && applyStyle('mr-6')}>{title}</H1>}
                {description !== undefined && (
                  <Dialog style={children ? applyStyle('mb-4') : undefined}>{description}</Dialog>
                )}
                {children}
                {handleClose && (
                  <CloseButton
                    color={getColor('text-grayscale-400')}
                    onPress={handleClose}
                    style={applyStyle('absolute top-3 right-3')}
                  />
                )}
              </Card>
            </ScrollView>
          </Area>
        </Inset>
        {isVisible && <ArrivalCover />}
      </Backdrop>
    </ScreenWindow>
  )
}
