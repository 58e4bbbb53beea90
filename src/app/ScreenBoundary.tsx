/*
 * Puts an error boundary around a screen, with a fallback that shows the failure, offers another
 * try and, where the stack allows it, a way back.
 */
import type { PropsWithChildren } from 'react'
import { SafeAreaView } from 'react-native-safe-area-context'

import { Button, ErrorBoundary, FailedFetch, type DrawingFailure } from '@/components'
import { useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import { useTheme } from '@/theme'

/**
 * A component of its own, because it calls hooks and renderFallback is a plain function.
 */
const FailedScreen = ({ error, tryAgain }: DrawingFailure) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  // On the first screen of the stack canGoBack() is false, and the button is left out rather than
  // doing nothing.
  const navigation = useAppNavigation()
  return (
    <SafeAreaView style={applyStyle('flex-1 justify-center bg-accent-900')}>
      <FailedFetch failure={error} title={t('errors.screen-not-shown')} onTryAgain={tryAgain} />
      {navigation.canGoBack() && (
        <Button style={applyStyle('self-center')} type="text" onPress={() => navigation.goBack()}>
          {t('errors.go-back')}
        </Button>
      )}
    </SafeAreaView>
  )
}

/** Around every screen: where one can't be drawn, it says so, and people get on. */
export const ScreenBoundary = ({ children }: PropsWithChildren) => (
  <ErrorBoundary renderFallback={(failure) => <FailedScreen {...failure} />}>{children}</ErrorBoundary>
)
