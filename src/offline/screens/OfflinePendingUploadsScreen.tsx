/*
 * Lists the queued entries as cards and decides what a press on one leads to. A press opens the
 * entry in the form, or fills one of two pieces of state, and each of these shows its own modal
 * while it is not null. The modal for an entry with an error offers the ways out that its kind of
 * error allows, and hands the chosen one to the queue. Closing either modal sets its state back to
 * null.
 */
import { observer } from 'mobx-react-lite'
import { useCallback, useState } from 'react'
import { FlatList } from 'react-native'

import { Body, Button, H4, Modal, ScreenContainer } from '@/components'
import { useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import { dialogs } from '@/platform/dialogs'
import { getTranslatedErrorMessage, useUser } from '@/session'
import type { OfflineQueueEntry } from '@/storage'
import { useTheme } from '@/theme'

import { useOffline, useOfflineQueue } from '../OfflineProvider'
import { adviceOn, explainError, findObstacle, titleOfError } from './pendingUploads/describeUpload'
import { formNameOf, UploadCard } from './pendingUploads/UploadCard'

/** The entries that wait for the server, and those that have got there lately. The newest comes first. */
export const OfflinePendingUploadsScreen = observer(() => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { isOfflineMode } = useOffline()
  const { queue } = useOfflineQueue()
  // The pressed entry itself rather than its id, so the modal can draw on all its fields. Null
  // keeps the modal hidden.
  const [failed, setFailed] = useState<OfflineQueueEntry | null>(null)
  // The value becomes part of two translation keys below, so each obstacle that `findObstacle` can
  // return needs a text ending in `-title` and one ending in `-description`.
  const [obstacle, setObstacle] = useState<ReturnType<typeof findObstacle>>(null)

  /** The same one while hundreds of entries are sent: only the cards of those are drawn anew. */
  const open = useCallback(
    (entry: OfflineQueueEntry) => {
      const { id, eventId, formId, synced } = entry
      const hindrance = findObstacle(entry, isOfflineMode)
      // The order matters: an entry with an error gets its dialog even when an obstacle holds as
      // well, for instance in offline mode. After that, an unsent entry opens by its id in the
      // queue, a synced one by its `eventId`, and `isOfflineEntry` tells the form which of the two
      // it was given. Without a `formId`, or synced without an `eventId`, a press does nothing.
      if (entry.error) setFailed(entry)
      else if (hindrance) setObstacle(hindrance)
      else if (formId !== null && !synced) navigation.push('FormView', { eventId: id, formId, isOfflineEntry: true })
      else if (formId !== null && eventId) navigation.push('FormView', { eventId, formId, isOfflineEntry: false })
    },
    [isOfflineMode, navigation],
  )

  // `toReversed` makes a copy, so the queue keeps its own order. A new entry therefore comes in at
  // the top and moves all others down by one, which is why the key is the entry's id and not its
  // index. `UploadCard` is an observer and so memoised: with the same entry and the same `open` it
  // is not drawn again, though `renderItem` is new at each render.
  return (
    <ScreenContainer screenName={t('screens.offline-pending-uploads-screen.title')} showBackButton>
      <FlatList
        ListEmptyComponent={
          <H4 style={applyStyle('mt-8 px-4 text-center')}>
            {t('screens.offline-pending-uploads-screen.no-pending-uploads')}
          </H4>
        }
        ListHeaderComponent={
          <Body style={applyStyle('px-4 py-3')}>{t('screens.offline-pending-uploads-screen.description')}</Body>
        }
        data={queue.toReversed()}
        initialNumToRender={5}
        keyExtractor={({ id }) => String(id)}
        maxToRenderPerBatch={8}
        removeClippedSubviews
        renderItem={({ item }) => <UploadCard entry={item} onPress={open} />}
      />
      <HeldBackEntry entry={failed} onClose={() => setFailed(null)} />
      <Modal
        description={obstacle ? t(`screens.offline-pending-uploads-screen.${obstacle}-description`) : ''}
        isVisible={obstacle !== null}
        title={obstacle ? t(`screens.offline-pending-uploads-screen.${obstacle}-title`) : ''}
      >
        <Button onPress={() => setObstacle(null)}>{t('screens.offline-pending-uploads-screen.popup-ok')}</Button>
      </Modal>
    </ScreenContainer>
  )
})

/** Asks what is to become of an entry that could not be sent. */
const HeldBackEntry = ({ entry, onClose }: { entry: OfflineQueueEntry | null; onClose: () => void }) => {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const queue = useOfflineQueue()
  const { user } = useUser()
  // Such an entry opens for reading only, but it can still be sent again.
  const isReadOnly = entry?.error === 'noPermission'
  // `maybeSaved` and `gone` are left out because they have buttons of their own below. A missing
  // file hides the retry button as well, and sending without the file is offered in its place.
  const canBeRetried = isReadOnly || entry?.error === 'saveError' || entry?.error === 'locked'
  // Empty when there is no entry, or when its data can't be read. The button that opens the form
  // then goes together with the advice.
  const advice = entry && adviceOn(entry)
  const open = () => {
    // Closed first, so that the modal doesn't stay over the form. `entry` is the prop of this
    // render and can still be read afterwards.
    onClose()
    if (!entry?.formId) return
    // The entry is still in the queue, so its queue id goes where a synced one would give its
    // `eventId`. Only a group entry brings `userIds`, as a copy; for others the spread of `false`
    // adds nothing.
    navigation.push('FormView', {
      eventId: entry.id,
      formId: entry.formId,
      formIsReadOnly: isReadOnly,
      isOfflineEntry: true,
      ...(entry.isGroupEntry && { userIds: [...entry.groupUserIds] }),
    })
  }
  // Turns a change of the queue into a press handler. If the change throws at once, the user reads
  // why, and the modal closes in either case.
  const closeAfter = (change: () => void) => () => {
    try {
      change()
    } catch (error) {
      dialogs.alert(t('errors.title'), getTranslatedErrorMessage(error))
    }
    onClose()
  }
  // Stays mounted without an entry, hence the empty texts for null. With `saveError` and no
  // missing file, for example, the user can retry or discard; with a missing file, send without it
  // or discard. Saving as new also needs a signed-in user, whose id it passes on.
  return (
    <Modal
      description={entry ? explainError(entry, formNameOf(entry), t) : ''}
      handleClose={onClose}
      isVisible={entry !== null}
      title={entry ? t(titleOfError(entry)) : ''}
    >
      {advice && (
        <>
          <Body>{t(`screens.offline-pending-uploads-screen.${advice}`)}</Body>
          <Button onPress={open}>{t('screens.offline-pending-uploads-screen.open-entry')}</Button>
        </>
      )}
      {entry?.missingFile && (
        <Button type="secondary" onPress={closeAfter(() => queue.sendWithoutMissingFile(entry.id))}>
          {t('screens.offline-pending-uploads-screen.send-without-file')}
        </Button>
      )}
      {entry?.error === 'maybeSaved' && (
        <>
          <Button type="secondary" onPress={closeAfter(() => queue.settleSimilar(entry.id, true))}>
            {t('screens.form.maybe-saved.same')}
          </Button>
          <Button type="secondary" onPress={closeAfter(() => queue.settleSimilar(entry.id, false))}>
            {t('screens.form.maybe-saved.another')}
          </Button>
        </>
      )}
      {entry?.error === 'gone' && user && (
        <Button type="secondary" onPress={closeAfter(() => queue.saveAsNew(entry.id, user.id))}>
          {t('screens.form.entry-gone.save')}
        </Button>
      )}
      {canBeRetried && !entry?.missingFile && (
        <Button type="secondary" onPress={closeAfter(() => queue.refreshEntries())}>
          {t('screens.offline-pending-uploads-screen.event-error-uploading-popup-retry')}
        </Button>
      )}
      <Button type="danger" onPress={closeAfter(() => entry && queue.removeEntryFromQueue(entry.id))}>
        {t('screens.offline-pending-uploads-screen.event-error-uploading-popup-discard')}
      </Button>
    </Modal>
  )
}
