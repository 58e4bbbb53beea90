import { observer } from 'mobx-react-lite'
import { type StyleProp, View, type ViewStyle } from 'react-native'

import { SESSION_END } from '@/api'
import { useTranslation } from '@/i18n'
import { useOffline } from '@/offline'
import { useTheme } from '@/theme'

import { Alert } from './Alert'
import { Busy } from './Busy'
import { FailedFetch } from './FailedFetch'

interface OnlyOnlineProps {
  /** What to say while there is no connection, where it has to be more than that. */
  title?: string
  subtitle?: string
  /** Takes no more room than a row, for a list that is one of several on its screen. */
  isRow?: boolean
  style?: StyleProp<ViewStyle>
}

/** Stands in the place of what only the server has, for as long as it can't be asked, and says why that is. */
export const OnlyOnline = observer(({ title, subtitle, isRow = false, style }: OnlyOnlineProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { trouble } = useOffline()
  const connecting = trouble === 'connecting' && t('components.offline-status-bar.connecting')
  if (connecting && !isRow) return <Busy text={connecting} />
  if (trouble === 'signedOut') {
    return (
      <View style={style}>
        <FailedFetch failure={SESSION_END} isRow={isRow} title={subtitle ?? ''} onTryAgain={() => {}} />
      </View>
    )
  }
  return (
    <Alert
      style={[!isRow && applyStyle('m-4'), style]}
      subtitle={subtitle}
      title={connecting || (title ?? t('screens.home.unavailable-while-offline'))}
      type="warning"
    />
  )
})
