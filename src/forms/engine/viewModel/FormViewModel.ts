import { addHours } from 'date-fns'
import { action, makeObservable, observable, observableRef, observableStruct } from 'mobx'

import type { EventJSONValue, FormSchema, UserRecord } from '@/api'
import type { I18n } from '@/i18n'

import { Event, type EventRecord, type EventSnapshot, type FormValues } from '../Event'
import type { EventForm } from '../EventForm'
import type { FieldOwner } from '../Field'
import { recordOf } from '../recordOf'
import { readCalculated, writeForCalculation } from './calculation'
import { type FieldLists, fieldListsOf } from './fieldLists'
import { type FieldStart, initialFieldValue, initialValuesOf } from './initialValues'
import { canMarkLocked, entryIsLocked } from './locks'
import { PerformanceStandardsManager } from './performanceStandards'
import { roundToNearestFifteen } from '../entryTimes'
import { saveForm, type SaveSettings } from './saving'
import { type RowErrors, validationSchemaOf } from './validation'

export interface FormViewModelParams {
  formId: number
  /** Of an entry that waits in the offline queue, its id there. */
  eventId: number | null
  /** Whom the entry is about. */
  userId: number
  /** The athletes of a group entry, in the order of the grid. */
  userIds: readonly number[] | null
  isGroupEntry: boolean
  /** The signed-in user. */
  enteredById: number
  applicationId: number
  isOfflineEntry: boolean
}

export type FormStatus = { name: 'Uninitialized' | 'Initialized' } | { name: 'Error'; message: string; type: string }

interface OpenedForm {
  params: FormViewModelParams
  selectedForm: EventForm
  /** As the server sent it: the calculation engine and the offline queue take it whole. */
  rawFormOriginalSchema: FormSchema
  /** Whom the entry is about; in a group entry the signed-in user. */
  userDetails: UserRecord | null
  /** Of the signed-in user. */
  restrictionPolicyIds: readonly number[]
  /** The app's texts and the form's own, in the user's language. */
  i18n: I18n
}

/** One form while it is filled in: the entry being edited, and the rules that it follows. */
export class FormViewModel extends recordOf<OpenedForm & FieldLists>() implements FieldOwner {
  status: FormStatus = { name: 'Uninitialized' }
  /** Until the first calculation has run. */
  loading = true
  /** The entry being edited. */
  draftEvent: Event
  /** The stored entry that the draft comes from. A profile has none, even when the server knows it. */
  savedEvent: EventRecord | null
  /** The entry's id in the offline queue, once it is there. */
  queueId: number | null
  isProfileForm = false
  /** Whether a field is shown now, by its plain name. */
  readonly fieldsVisibility = observable.map<string, boolean>()
  multiRowsFieldError: RowErrors = new Map()
  /** File fields show the files of this record. */
  mostRecentlySelectedDatabaseEntryId: number | null = null
  /** The previous entry, from which a new one takes over values. */
  initialLastEvent: EventRecord | null = null
  initialLastMultipleEvents: readonly (EventRecord | null)[] | null = null
  /** The athletes of a group entry, as far as the server gave them. */
  multipleUsersDetails: readonly (UserRecord | undefined)[] = []
  readonly performanceStandardsManager = new PerformanceStandardsManager()
  /** The folder of files that are fetched while the form is open. */
  readonly fileCacheKey = `form${Date.now()}`

  constructor(form: OpenedForm, savedEvent: EventRecord | null) {
    super({ ...form, ...fieldListsOf(form.selectedForm.formFields) })
    this.savedEvent = savedEvent
    this.draftEvent = savedEvent ? new Event(savedEvent) : this.defaultEvent()
    this.queueId = form.params.isOfflineEntry ? form.params.eventId : null
    this.selectedForm.openIn(this)
    makeObservable(this, {
      status: observableRef,
      loading: observableRef,
      draftEvent: observableRef,
      savedEvent: observableRef,
      queueId: observableRef,
      multiRowsFieldError: observableStruct,
      mostRecentlySelectedDatabaseEntryId: observableRef,
      setStatus: action,
      setLoading: action,
      setDraftEvent: action,
      setEvent: action,
      setQueueId: action,
      setFieldVisibility: action,
      setMultiRowsFieldError: action,
      setMostRecentlySelectedDatabaseEntryId: action,
      setupNewEvent: action,
      setupExistingEvent: action,
    })
  }

  get event() {
    return this.draftEvent
  }

  /** Nothing for a new entry. An entry in the offline queue goes by its id there. */
  get eventId() {
    return this.savedEvent && (this.queueId ?? this.savedEvent.id)
  }

  get userId() {
    return this.params.userId
  }

  get isNewEvent() {
    return this.savedEvent === null
  }

  get isWritable() {
    return this.selectedForm.isWritable
  }

  get initialized() {
    return this.status.name === 'Initialized'
  }

  get isReadyToRender() {
    return this.initialized && !this.loading
  }

  get hasEmbeddedEventFields() {
    return this.embeddedEventFieldNames.length > 0
  }

  get hasEmbeddedReportFields() {
    return this.embeddedReportFieldNames.length > 0
  }

  get hasLockedEntryDateTime() {
    const { properties } = this.selectedForm
    return (
      properties['wexlo-app-lock_entry_datetime'] === 'TRUE' || properties['mobile-app-lock_entry_datetime'] === 'TRUE'
    )
  }

  /** Changes as time goes by, so it is worked out each time. */
  get isLocked() {
    return entryIsLocked(this.savedEvent, this.selectedForm)
  }

  setStatus(status: FormStatus) {
    this.status = status
  }

  setLoading(loading: boolean) {
    this.loading = loading
  }

  setDraftEvent(event: EventSnapshot) {
    this.draftEvent = new Event(event)
  }

  /** Goes on with an entry that is stored now. */
  setEvent(event: EventRecord) {
    this.savedEvent = event
    this.setupExistingEvent()
  }

  setQueueId(id: number) {
    this.queueId = id
  }

  setFieldVisibility(name: string, isVisible: boolean) {
    this.fieldsVisibility.set(name, isVisible)
  }

  setMultiRowsFieldError(rowErrors: RowErrors) {
    this.multiRowsFieldError = rowErrors
  }

  setMostRecentlySelectedDatabaseEntryId(id: number) {
    this.mostRecentlySelectedDatabaseEntryId = id
  }

  setInitialLastEvent(event: EventRecord | null) {
    this.initialLastEvent = event
  }

  setInitialLastMultipleEvents(events: readonly (EventRecord | null)[] | null) {
    this.initialLastMultipleEvents = events
  }

  setMultipleUsersDetails(people: readonly (UserRecord | undefined)[]) {
    this.multipleUsersDetails = people
  }

  /** An entry for a chosen date starts at the next quarter hour; without one, at the nearest. */
  setupNewEvent(date?: Date) {
    if (!date) {
      this.draftEvent = this.defaultEvent()
      return
    }
    const startTime = roundToNearestFifteen(date)
    this.draftEvent = this.defaultEvent({ startTime, finishTime: addHours(startTime, 1) })
  }

  setupExistingEvent() {
    if (this.savedEvent) this.draftEvent = new Event(this.savedEvent)
  }

  /** Rejects when the person's profile cannot be read: a blank one would overwrite it. */
  async setupProfileEvent() {
    const profile = await this.selectedForm.getProfileEvent({ userId: this.userId })
    this.isProfileForm = true
    this.setDraftEvent(profile ? { ...profile, locked: false } : this.defaultEvent())
  }

  getInitialValues() {
    return initialValuesOf(this)
  }

  setInitialFieldValue(start: FieldStart) {
    return initialFieldValue(this, start)
  }

  validationSchema() {
    return validationSchemaOf(this)
  }

  /** "Save and lock" marks the entry, unless its form locks by the clock alone. */
  setEventLocked(isLocked: boolean) {
    if (canMarkLocked(this.selectedForm)) this.draftEvent.setLocked(isLocked)
  }

  handleSave(values: FormValues, settings: SaveSettings) {
    return saveForm(this, values, settings)
  }

  saveEvent() {
    return this.selectedForm.saveEvent({ event: this.draftEvent })
  }

  saveEvents(events: readonly EventRecord[]) {
    return this.selectedForm.saveEvents({ events })
  }

  saveProfileEvent() {
    const { draftEvent, params } = this
    return this.selectedForm.saveProfileEvent(params.formId, { event: draftEvent }, draftEvent.id || -1)
  }

  /** The draft for the calculation engine. Values, if given, enter the draft first; their keys are plain names. */
  getFieldsCalculation(values?: FormValues) {
    return writeForCalculation(this.draftEvent, this.selectedForm, values)
  }

  /** What the engine has worked out, by form key. */
  getNewParsedCalculationValues(reply: EventJSONValue) {
    return readCalculated(reply, this.calculatedFields)
  }

  getPerformanceStandardRules(formId: number | null) {
    return this.performanceStandardsManager.standardOf(formId)
  }

  /** By the fields' names; none for a form that doesn't colour its values. */
  get performanceStandardRules() {
    const { id, properties } = this.selectedForm
    return (properties['auto-color'] === 'Yes' && this.getPerformanceStandardRules(id)?.rules) || {}
  }

  private defaultEvent(times?: Pick<EventRecord, 'startTime' | 'finishTime'>) {
    const { userId, enteredById, applicationId } = this.params
    return this.selectedForm.getDefaultEvent(userId, enteredById, applicationId, times)
  }
}
