/*
 * Explains why the app wants the phone's health data, then asks for it. The header's button and
 * the one below the text do the same, through one set of props. A grant leads on to the sync's
 * screen; a refusal and an error both end in the same message, and the user can press again.
 */
import { useState } from 'react'
import { View } from 'react-native'

import { logFailure } from '@/api'
import { Body, H1, H2, H3, ScreenContainer, Touchable } from '@/components'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { dialogs } from '@/platform/dialogs'
import { useTheme } from '@/theme'

import { useHealthKit } from '../health'
import { HealthAccessPicture } from './health/HealthAccessPicture'

/** Long texts take some of the picture's room. */
const UPPER_HALF = { minHeight: '50%' } as const

/** Asks for the phone's health data, and says first what for. */
export const HealthKitPermissionSetupScreen = ({ navigation }: ScreenProps<'HealthKitPermissionSetup'>) => {
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const { initializeHealthKit } = useHealthKit()
  const [isAsking, setIsAsking] = useState(false)

  // Both buttons stay disabled until the answer is there, so a second press doesn't start another
  // request.
  const ask = async () => {
    setIsAsking(true)
    // An error is logged and then counts as not granted. Because it is caught here, the line that
    // enables the buttons again is reached after a failure too.
    const isGranted = await initializeHealthKit().catch((error: unknown) => {
      logFailure('[HEALTHKIT]', error)
      return false
    })
    setIsAsking(false)
    // The user may have left while the request was open, and neither a jump nor a message should
    // break into another screen. The buttons are released before this check, so they work for
    // whoever returns.
    if (!navigation.isFocused()) return
    if (isGranted) navigation.navigate('HealthKitConfiguration')
    // Some iPads have no health data, and what has been refused can't be asked again.
    else dialogs.alert(t('screens.healthkit.not-opened'))
  }
  // The inset serves as `hitSlop`, which lets presses just beside the text count.
  const press = { disabled: isAsking, hitSlop: applyStyle('inset-3'), onPress: () => void ask() }

  return (
    <ScreenContainer
      headerRight={
        <Touchable {...press}>
          <H3 role="none" style={applyStyle('text-success-500')}>
            {t('screens.healthkit.permissions.next')}
          </H3>
        </Touchable>
      }
      screenName={t('screens.healthkit.permissions.title')}
      showBackButton
    >
      <View style={[applyStyle('flex-shrink-0 p-4 gap-4'), UPPER_HALF]}>
        <H1>{t('screens.healthkit.permissions.screen-title')}</H1>
        <Body>{t('screens.healthkit.permissions.description')}</Body>
        <Touchable {...press} style={applyStyle('self-center py-3')}>
          <H2 role="none" style={applyStyle('text-center text-success-500')}>
            {t('screens.healthkit.permissions.review-permissions')}
          </H2>
        </Touchable>
      </View>
      <View style={applyStyle('flex-1')}>
        <HealthAccessPicture />
      </View>
    </ScreenContainer>
  )
}
