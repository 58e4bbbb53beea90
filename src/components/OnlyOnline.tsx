import { observer } from 'mobx-react-lite'
import type { StyleProp, ViewStyle } from 'react-native'

import { SESSION_END } from '@/api'
import { useTranslation } from '@/i18n'
import { useOffline } from '@/offline'
import { useTheme } from '@/theme'

import { Alert } from './Alert'
import { Busy } from './Busy'
import { FailedFetch } from './FailedFetch'

interface OnlyOnlineProps {
  /** What to say while there is no connection. */
  title: string
  subtitle: string
  style?: StyleProp<ViewStyle>
}

/** Stands in the place of what only the server has, for as long as it can't be asked, and says why that is. */
export const OnlyOnline = observer(({ title, subtitle, style }: OnlyOnlineProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { trouble } = useOffline()
  if (trouble === 'connecting') return <Busy text={t('components.offline-status-bar.connecting')} />
  if (trouble === 'signedOut') return <FailedFetch failure={SESSION_END} title={subtitle} onTryAgain={() => {}} />
  return <Alert style={[applyStyle('m-4'), style]} subtitle={subtitle} title={title} type="warning" />
})
