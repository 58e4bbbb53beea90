/*
 * Gathers what a field needs to list its linked entries, to link existing ones, and to open or add
 * one. The store of linked entries is made once and shared by the list and by each new choice.
 * Opening and adding both go through `openRecordForm`, whose `onSaved` comes back later with an id
 * and values; `takeSaved` then puts them into the form that is open by that time. The hook throws
 * unless a form is ready.
 */
import { useCallback, useMemo, useState } from 'react'

import { logFailure } from '@/api'
import type { Field, FormValues } from '@/forms/engine'
import { useFormRenderer } from '@/forms/entry'
import { fullName, useGroups } from '@/groups'
import type { BegunForm } from '@/navigation'
import { useOffline, useOfflineQueue } from '@/offline'
import { useAccounts, useDateFormat, useUser } from '@/session'
import { useSecureStorage } from '@/storage'

import { EmbeddedEvents } from '../events/EmbeddedEvents'
import { columnsOf } from '../events/eventColumns'
import { EventsToLink } from '../events/EventsToLink'
import { findEventsToLink } from '../events/findEventsToLink'
import { useRecordForm } from './useRecordForm'

/** What a field that links other entries shows and does. */
export function useEmbeddedEvents(field: Field) {
  const openForm = useFormRenderer()
  const { ready } = openForm
  if (!ready) throw new Error('Entries are linked in an open form')
  const { viewModel } = ready
  const [{ user }, groups] = [useUser(), useGroups()]
  const [accounts, offline, queue] = [useAccounts(), useOffline(), useOfflineQueue()]
  // Compared as numbers, since `includes` would never match an id held as text. While nothing is
  // kept yet, the form doesn't count as read-only.
  const isReadOnly = useSecureStorage().kept?.offlineReadOnlyFormIds.includes(Number(field.formId)) ?? false
  const openRecordForm = useRecordForm(field)
  const [events] = useState(() => new EmbeddedEvents(field, ready))

  const nameOf = useCallback(
    (id: number) => {
      // Read when a name is asked for, not when the callback is made, so details that change later
      // count without new columns.
      const { userDetails } = viewModel
      return fullName(id === userDetails?.id ? userDetails : groups.getAthleteOrCoachById(id))
    },
    [groups, viewModel],
  )
  const dateFormat = useDateFormat()
  const columns = useMemo(
    () => columnsOf(field, { i18n: viewModel.i18n, dateFormat, nameOf }),
    [dateFormat, field, nameOf, viewModel],
  )

  // Either source is enough to forbid changes: the schema in the field or the list kept on the
  // device. A field without a schema leaves it to the list.
  const { formName, formIsReadOnly = false } = field.embeddedFormSchema ?? {}
  const form = {
    formName: formName ?? '',
    formIsReadOnly: formIsReadOnly || isReadOnly,
    clickedThroughFrom: 'embeddedEvent',
  } as const
  /** The form may have changed, and be another one, by the time that a slow save arrives. */
  const takeSaved = (id: number, values: FormValues) =>
    new EmbeddedEvents(field, openForm.ready ?? ready).takeSaved(
      { id, values },
      { userId: viewModel.userId, enteredByName: fullName(user) },
    )
  return {
    events,
    columns,
    formIsReadOnly: form.formIsReadOnly,
    /** Whoever chooses what to link gets a fresh choice. */
    startLinking: () =>
      new EventsToLink(events, (search) =>
        findEventsToLink(field, viewModel.userId, search, { accounts, offline, queue, nameOf }),
      ),
    openRecord: (recordId: number) =>
      openRecordForm({
        ...form,
        recordId,
        openModal: true,
        onSaved(id, values) {
          takeSaved(id, values)
          // The same id means that the record was changed in place. Another one means that it was
          // saved as a new record: when 40 comes back as 55, 55 has been taken above and the link
          // to 40 has to go, or both would be shown. A failure there is only logged, as the new
          // record is saved by then.
          if (id === recordId) return
          events.unlinkEvent(recordId).catch((error: unknown) => logFailure('Unlinking a deleted entry', error))
        },
      }),
    /** A new record, or one that was left unfinished. */
    addNew: (openModal: boolean, begun?: BegunForm) =>
      openRecordForm({
        ...form,
        openModal,
        ...(begun && { navigateToField: begun.navigateToField, unfinishedKey: begun.unfinishedKey }),
        onSaved: takeSaved,
      }),
  }
}
