import { observer } from 'mobx-react-lite'
import { View } from 'react-native'

import { isServerAnswer } from '@/api'
import { useTranslation } from '@/i18n'
import { useOffline } from '@/offline'
import { getTranslatedErrorMessage } from '@/session'
import { useTheme } from '@/theme'

import { useAnnouncement } from './announce'
import { Button } from './Button'
import { SimpleListItem } from './SimpleListItem'
import { Dialog, H4 } from './texts'
import { useWayOn } from './useWayOn'

interface FailedFetchProps {
  /** What was thrown. */
  failure: unknown
  onTryAgain: () => void
  /** Says what is missing, where it isn't a list; empty where that stands above it. */
  title?: string | undefined
  /** The list that was there before still is. */
  hasFormer?: boolean
  /** Takes no more room than a row, for a list that is one of several on its screen. */
  isRow?: boolean
}

/** Stands where a list would, or above the former one: without it, a failed request looks like an empty list. */
export const FailedFetch = observer(
  ({ failure, onTryAgain, title, hasFormer = false, isRow = false }: FailedFetchProps) => {
    const { applyStyle } = useTheme()
    const { t } = useTranslation()
    const what = title ?? t(hasFormer ? 'errors.list-not-renewed' : 'errors.list-not-loaded')
    // Until the server has let the user in again, another try would fail as well.
    const isConnecting = useOffline().trouble === 'connecting' && !isServerAnswer(failure)
    const why = isConnecting ? t('components.offline-status-bar.connecting') : getTranslatedErrorMessage(failure)
    const tryAgain = isConnecting ? undefined : { text: t('errors.try-again'), onPress: onTryAgain }
    const wayOn = useWayOn()(failure) ?? tryAgain
    const both = [what, why].filter(Boolean).join(' ')
    useAnnouncement(both)
    if (isRow) {
      return (
        <SimpleListItem
          leftIconName="alert-circle-outline"
          rightButtonText={wayOn?.text}
          title={both}
          type="message"
          onRightButtonPress={wayOn?.onPress}
        />
      )
    }
    return (
      <View style={applyStyle('w-full max-w-md self-center gap-4 px-4 py-8')}>
        <View style={applyStyle('gap-2')}>
          {what !== '' && <H4 style={applyStyle('text-center')}>{what}</H4>}
          <Dialog style={applyStyle('text-center')}>{why}</Dialog>
        </View>
        {wayOn && (
          <Button type="secondary" onPress={wayOn.onPress}>
            {wayOn.text}
          </Button>
        )}
      </View>
    )
  },
)
