import { observer } from 'mobx-react-lite'
import { type ReactNode, useLayoutEffect } from 'react'
import { Keyboard, View } from 'react-native'

import { OnlyOnline } from '@/components'
import { useTranslation } from '@/i18n'
import { useOffline } from '@/offline'
import { useTheme } from '@/theme'

interface ForOnlineProps {
  /** It fills the sheet. */
  isTall?: boolean
  children: ReactNode
}

/**
 * The content of a sheet that changes a report. Without a connection a notice stands in its place; what has been typed
 * and chosen is there again with the connection.
 */
export const ForOnline = observer(({ isTall = false, children }: ForOnlineProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { isOfflineMode } = useOffline()
  const shown = isTall ? 'flex-1' : ''
  // An input that is hidden would keep it open.
  useLayoutEffect(() => (isOfflineMode ? Keyboard.dismiss() : undefined), [isOfflineMode])
  return (
    <>
      {isOfflineMode && (
        <OnlyOnline
          subtitle={t('screens.create-report.cant-make-offline-changes')}
          title={t('screens.create-report.no-internet')}
        />
      )}
      <View style={applyStyle(isOfflineMode ? 'hidden' : shown)}>{children}</View>
    </>
  )
})
