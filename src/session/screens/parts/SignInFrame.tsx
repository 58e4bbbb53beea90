import { observer } from 'mobx-react-lite'
import type { PropsWithChildren, ReactNode } from 'react'
import { Image, View } from 'react-native'
import { SafeAreaView } from 'react-native-safe-area-context'

import appLogo from '@/assets/kl_logo.png'
import { KeyboardAwareScrollView, NavigationButton, OfflineStatusBar, ScreenContainer } from '@/components'
import { useOffline } from '@/offline'
import { styled, useTheme } from '@/theme'

const Logo = styled(Image, 'w-48 h-24 self-center')

interface SignInFrameProps extends PropsWithChildren {
  name: string
  /** The address of an organisation's own, in place of the app's. */
  logo?: string | undefined
  /** Stays at the lower edge. */
  footer?: ReactNode
  /** Without it there is no way back. */
  onPressBack?: (() => void) | undefined
  /** Android's back button does nothing here. */
  ignoresHardwareBack?: boolean
}

/** The frame of the screens that come before the app's own: one column under the logo. */
export const SignInFrame = observer(
  ({ name, logo, footer, onPressBack, ignoresHardwareBack = false, children }: SignInFrameProps) => {
    const { applyStyle, getSize } = useTheme()
    const { isOnline } = useOffline()
    return (
      <ScreenContainer
        contentStyle={applyStyle('flex-grow items-center px-4 py-8')}
        customHeader={
          <>
            {isOnline ? <SafeAreaView edges={['top']} /> : <OfflineStatusBar />}
            {onPressBack && (
              <NavigationButton
                icon="chevron-left"
                size={getSize('text-4xl')}
                style={applyStyle('self-start')}
                onPress={onPressBack}
              />
            )}
          </>
        }
        testID={name}
        {...(onPressBack && { onPressBack })}
        showBackButton={onPressBack !== undefined && !ignoresHardwareBack}
      >
        <KeyboardAwareScrollView keyboardShouldPersistTaps="handled">
          <View style={applyStyle('flex-grow justify-center w-full max-w-lg')}>
            <Logo
              aria-hidden
              resizeMode="contain"
              source={logo ? { uri: logo } : appLogo}
              testID="current-account-logo"
            />
            {children}
          </View>
          {footer}
        </KeyboardAwareScrollView>
      </ScreenContainer>
    )
  },
)
