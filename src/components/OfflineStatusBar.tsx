import { observer } from 'mobx-react-lite'
import type { StyleProp, ViewStyle } from 'react-native'
import { SafeAreaView } from 'react-native-safe-area-context'

import { useTranslation } from '@/i18n'
import { useOffline } from '@/offline'
import { useTheme } from '@/theme'

import { Body } from './texts'
import { Touchable } from './Touchable'

/**
 * Says that there is no connection, or that the server hasn't let the user in again since one was lost. It keeps clear of
 * the top of the screen for what stands below it.
 */
export const OfflineStatusBar = observer(({ style }: { style?: StyleProp<ViewStyle> }) => {
  const offline = useOffline()
  const { trouble } = offline
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  if (!trouble) return null
  const textStyle = applyStyle('text-center text-grayscale-50 font-semibold')
  return (
    <SafeAreaView edges={['top']} style={[applyStyle('w-full bg-warning-700'), style]}>
      {trouble !== 'signedOut' ? (
        <Body numberOfLines={1} style={textStyle}>
          {t(`components.offline-status-bar.${trouble}`)}
        </Body>
      ) : (
        <Touchable
          role="button"
          style={applyStyle('min-h-11 px-4 justify-center')}
          onPress={() => offline.setReconnectNavScreen('LastLogin')}
        >
          <Body style={textStyle}>{t('components.offline-status-bar.signed-out')}</Body>
        </Touchable>
      )}
    </SafeAreaView>
  )
})
