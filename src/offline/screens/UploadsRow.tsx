/*
 * Shows a row with the number of unsent entries, which leads to the list of uploads when pressed.
 * As an observer it follows the queue by itself.
 */
import { observer } from 'mobx-react-lite'
import type { StyleProp, ViewStyle } from 'react-native'

import { ListItem } from '@/components'
import { useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'

import { useOfflineQueue } from '../OfflineProvider'

/** How many entries wait on this device, and the way to them. */
export const UploadsRow = observer(({ style }: { style?: StyleProp<ViewStyle> }) => {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const count = useOfflineQueue().unsent.length
  // Completes the translation key below: 0 gives `none`, 1 `singular`, and 5 `plural`. Each of the
  // three needs its text.
  const ending = count === 0 ? 'none' : count === 1 ? 'singular' : 'plural'
  return (
    <ListItem
      description={t(`screens.offline-use-screen.view-uploads-desc-${ending}`, { count })}
      style={style}
      title={t('screens.offline-use-screen.view-uploads')}
      onPress={() => navigation.navigate('OfflinePendingUploads')}
    />
  )
})
