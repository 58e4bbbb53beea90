/*
 * Gives a screen one function that takes the text of a message from a dashboard's page. It reads
 * the request, asks for the form and then for the record, and ends in a push of the form's screen
 * or in an alert. A text without a request ends silently.
 */
import { useRef } from 'react'

import { FormType, IEventService, logFailure } from '@/api'
import { useFailureNotice, useForms } from '@/forms/entry'
import { useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import { askServer, useOffline } from '@/offline'
import { dialogs } from '@/platform/dialogs'
import { useUser } from '@/session'

import { findUserForm } from '../userForms'
import { readRecordRequest } from './dashboardPage'

/**
 * Opens the record that a dashboard's page names, for those who may see it. One press opens one record. `onSaved` learns when
 * it has been changed.
 */
export function useRecordRequest(onSaved: () => void) {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const [forms, offline, user] = [useForms(), useOffline(), useUser()]
  const tellFailure = useFailureNotice()
  // A ref changes at once, without a render, so a second message that comes before the next render
  // already finds it set.
  const isOpening = useRef(false)

  const find = async (message: string) => {
    const request = readRecordRequest(message)
    if (!request || !user.user) return
    const { eventId, formId, userId } = request
    const form = await askServer(offline, findUserForm(forms, FormType.EVENT, formId))
    // A coach may open anybody's record, others only one of their own.
    const mayOpen = user.getRole() === 'coach' || user.user.id === userId
    const record = await askServer(offline, IEventService.findEventsFor(eventId, [user.user.id]))
    // The answers take time; whoever has left the screen by now gets neither a new screen nor an
    // alert.
    if (!navigation.isFocused()) return
    if (!form || !mayOpen || !record) {
      dialogs.alert(t('screens.dashboard.record-not-viewable'), '', [{ text: t('screens.dashboard.ok') }])
      return
    }
    navigation.push('FormView', {
      clickedThroughFrom: 'dashboard',
      eventId,
      formId,
      formIsReadOnly: form.isReadOnly ?? false,
      formName: form.displayName,
      formType: FormType.EVENT,
      userId,
      triggerSubmit: onSaved,
    })
  }

  return async (message: string) => {
    if (isOpening.current) return
    isOpening.current = true
    try {
      // Without the await, a failure would pass by the catch, and the flag would fall before the
      // record is open.
      await find(message)
    } catch (error) {
      logFailure('[DASHBOARDS]', error)
      if (navigation.isFocused()) tellFailure(error)
    } finally {
      isOpening.current = false
    }
  }
}
