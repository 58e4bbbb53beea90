import { observer } from 'mobx-react-lite'
import type { StyleProp, ViewStyle } from 'react-native'
import { SafeAreaView } from 'react-native-safe-area-context'

import { useTranslation } from '@/i18n'
import { useOffline } from '@/offline'
import { useTheme } from '@/theme'

import { Body } from './texts'

/** Says that there is no connection, and keeps clear of the top of the screen for what stands below it. */
export const OfflineStatusBar = observer(({ style }: { style?: StyleProp<ViewStyle> }) => {
  const { isOnline } = useOffline()
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  if (isOnline) return null
  return (
    <SafeAreaView edges={['top']} role="status" style={[applyStyle('w-full bg-warning-600'), style]}>
      <Body numberOfLines={1} style={applyStyle('text-center text-grayscale-50 font-semibold')}>
        {t('components.offline-status-bar.offline')}
      </Body>
    </SafeAreaView>
  )
})
