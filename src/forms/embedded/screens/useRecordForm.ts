import { FormType } from '@/api'
import type { Field, FormValues } from '@/forms/engine'
import { useFormRenderer } from '@/forms/entry'
import { useKioskMode } from '@/kiosk'
import { type FormViewParams, pushRoute, useAppNavigation } from '@/navigation'
import { useOffline, useOfflineQueue } from '@/offline'

type Opening = Pick<FormViewParams, 'formName' | 'clickedThroughFrom' | 'navigateToField' | 'unfinishedKey'>

interface OpenedRecord extends Opening {
  formIsReadOnly: boolean
  /** A new one without it. */
  recordId?: number | undefined
  /** The record was opened from the field's full table, which opens again when the user comes back. */
  openModal: boolean
  onSaved: (id: number, values: FormValues) => void
}

/**
 * Opens a record that a field of an open form shows, or a new one, on a form of its own above this one. What somebody has
 * stored is only for the coach at a kiosk.
 */
export function useRecordForm(field: Field) {
  const navigation = useAppNavigation()
  const openForm = useFormRenderer()
  const [{ isOfflineMode }, queue] = [useOffline(), useOfflineQueue()]
  const { secureNavigation } = useKioskMode()

  const open = ({ recordId, openModal, onSaved, ...form }: OpenedRecord) => {
    const { viewModel } = openForm
    if (!viewModel) return
    const isToBeLinked = recordId === undefined && form.clickedThroughFrom === 'embeddedEvent'
    const linkedBy = isToBeLinked ? openForm.linkFrom(field) : undefined
    const queued = recordId === undefined ? undefined : queue.find(recordId)
    const isWaiting = queued !== undefined && !queued.synced
    const eventId = queued?.synced ? queued.eventId : recordId
    pushRoute(navigation, 'FormView', {
      ...form,
      formId: Number(field.formId),
      formType: FormType.EVENT,
      // A new one goes where the open entry goes, or the two could not be linked.
      isOfflineEntry: recordId === undefined ? isOfflineMode || viewModel.queueId !== null : isWaiting,
      ...(eventId !== undefined && { eventId }),
      ...(linkedBy && { linkedBy }),
      userId: viewModel.userId,
      triggerSubmit(savedId, values) {
        if (savedId === undefined) return
        // What was deleted elsewhere may have been saved as a new one.
        onSaved(savedId === eventId && recordId !== undefined ? recordId : savedId, values)
      },
    })
    navigation.setParams({ navigateToField: { fieldName: field.name, recordId, openModal } })
  }
  return (record: OpenedRecord) =>
    record.recordId === undefined ? open(record) : secureNavigation(navigation, () => open(record))
}
