/*
 * Draws one queue entry as a card, with its form's name, its state as text and an icon that marks
 * it. The wording and the mark come from `describeUpload`, and a press hands the entry back to the
 * screen, which decides what follows.
 */
import { observer } from 'mobx-react-lite'

import { Card, FORM_CATEGORY_ICONS, Icon } from '@/components'
import { convertFormToKey, createTranslatorFunction } from '@/forms/engine'
import { i18n, useTranslation } from '@/i18n'
import { useUser } from '@/session'
import type { OfflineQueueEntry } from '@/storage'
import { useTheme } from '@/theme'

import { useOffline } from '../../OfflineProvider'
import { describeUpload, findObstacle } from './describeUpload'

/**
 * A stored translation key wins. Otherwise the key is made from the name, which also serves as the
 * default if there is no translation for it.
 */
export function formNameOf({ formName, formNameTranslationKey }: OfflineQueueEntry) {
  const name = formName ?? ''
  return createTranslatorFunction(i18n)(formNameTranslationKey ?? { key: convertFormToKey(name), default: name })
}

interface UploadCardProps {
  entry: OfflineQueueEntry
  /**
   * Gets the entry, so that one stable function can serve all cards.
   */
  onPress: (entry: OfflineQueueEntry) => void
}

/** One entry with its state. One that can't be opened is dimmed, unless it needs the user; pressed, it says why. */
export const UploadCard = observer(({ entry, onPress }: UploadCardProps) => {
  const { applyStyle, getColor } = useTheme()
  const { t } = useTranslation()
  const { isOfflineMode } = useOffline()
  const { isCoach } = useUser()
  const { mark, subtitle } = describeUpload(entry, { isCoach, t })
  // A synced entry without an `eventId` has no id to open it by, so it is dimmed although
  // `findObstacle` may name nothing.
  const isDimmed = findObstacle(entry, isOfflineMode) !== null || (entry.synced && !entry.eventId)
  return (
    <Card
      iconName={FORM_CATEGORY_ICONS[entry.formIcon]}
      rightSideRender={<Icon color={getColor(mark.color)} name={mark.name} style={applyStyle('mr-3')} />}
      style={applyStyle(isDimmed ? 'mx-4 mb-2 opacity-50' : 'mx-4 mb-2')}
      subtitle={subtitle}
      // What went wrong shows whole.
      subtitleLines={6}
      title={formNameOf(entry)}
      titleLines={2}
      onPress={() => onPress(entry)}
    />
  )
})
