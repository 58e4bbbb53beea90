import { addHours } from 'date-fns'
import { action, makeObservable, observableRef, observableStruct } from 'mobx'

import type { EventJSONValue, FormSchema, UserRecord } from '@/api'
import type { I18n } from '@/i18n'

import { Event, type EventRecord, type EventSnapshot, type FormValues } from '../Event'
import type { EventForm } from '../EventForm'
import type { Field, FieldOwner } from '../Field'
import type { FormerAnswer } from '../formChanges'
import { readCalculated, writeForCalculation } from './calculation'
import { type FieldLists, fieldListsOf } from './fieldLists'
import { type FieldStart, initialFieldValue, initialValuesOf } from './initialValues'
import { entryIsLocked } from './locks'
import { PerformanceStandardsManager } from './performanceStandards'
import { nextQuarter } from '../entryTimes'
import { saveForm, type SaveSettings } from './saving'
import { SentEntries } from './SentEntries'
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
  /** Of the dates in reports. */
  dateFormat?: string | undefined
}

type OpenedForm = Pick<
  FormViewModel,
  'params' | 'selectedForm' | 'rawFormOriginalSchema' | 'userDetails' | 'restrictionPolicyIds' | 'i18n'
>

/** One form while it is filled in: the entry being edited, and the rules that it follows. */
export class FormViewModel implements FieldOwner, FieldLists {
  readonly params: FormViewModelParams
  readonly selectedForm: EventForm
  /** As the server sent it: the calculation engine and the offline queue take it whole. */
  readonly rawFormOriginalSchema: FormSchema
  /** Whom the entry is about; in a group entry the signed-in user. */
  readonly userDetails: UserRecord | null
  /** Of the signed-in user. */
  readonly restrictionPolicyIds: readonly number[]
  /** The app's texts and the form's own, in the user's language. */
  readonly i18n: I18n
  readonly calculatedFields!: Field[]
  readonly looksBack!: boolean
  // Fields that need more than being filled in, by their form keys and in form order.
  readonly fieldsToBeCalculated!: string[]
  readonly fieldsToBeUploaded!: string[]
  readonly enteredByFieldNames!: string[]
  readonly embeddedEventFieldNames!: string[]
  readonly embeddedReportFieldNames!: string[]
  /** The fields of linked forms that the summaries read. */
  readonly embeddedEventFieldsToBeCalculated!: string[]
  /** The entry as the form opened with it, which nothing that is typed or calculated changes. */
  openedEvent: EventRecord
  /** The entry being edited. Calculations and saves write into it. */
  draftEvent: Event
  /**
   * The stored entry that the draft comes from; for a group one that holds the values of all, once everybody's is stored. A
   * profile has none, even when the server knows it.
   */
  savedEvent: EventRecord | null
  /** The entry's id in the offline queue, once it is there. */
  queueId: number | null
  /** It waits here for its user to mend it, and was saved before it locked. So it is open until it is saved again. */
  isHeldBack = false
  isProfileForm = false
  sentEntries = new SentEntries()
  /** Of what somebody had begun with an earlier version of the form. */
  formerAnswers: readonly FormerAnswer[] = []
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
    this.params = form.params
    this.selectedForm = form.selectedForm
    this.rawFormOriginalSchema = form.rawFormOriginalSchema
    this.userDetails = form.userDetails
    this.restrictionPolicyIds = form.restrictionPolicyIds
    this.i18n = form.i18n
    Object.assign(this, fieldListsOf(form.selectedForm.formFields))
    this.savedEvent = savedEvent
    this.openedEvent = savedEvent ?? this.defaultEvent()
    this.draftEvent = new Event(this.openedEvent)
    this.queueId = form.params.isOfflineEntry ? form.params.eventId : null
    this.selectedForm.openIn(this)
    makeObservable(this, {
      draftEvent: observableRef,
      savedEvent: observableRef,
      queueId: observableRef,
      isHeldBack: observableRef,
      sentEntries: observableRef,
      formerAnswers: observableRef,
      multiRowsFieldError: observableStruct,
      mostRecentlySelectedDatabaseEntryId: observableRef,
      setDraftEvent: action,
      setEvent: action,
      becomeNew: action,
      setQueueId: action,
      setFormerAnswers: action,
      setMultiRowsFieldError: action,
      setMostRecentlySelectedDatabaseEntryId: action,
      openWith: action,
    })
  }

  /** Nothing for a new entry, nor for a group's, which have an id each. In the offline queue an entry goes by its id there. */
  get eventId() {
    return this.savedEvent && (this.queueId ?? (this.params.isGroupEntry ? null : this.savedEvent.id))
  }

  get userId() {
    return this.params.userId
  }

  get isNewEvent() {
    return this.savedEvent === null
  }

  /** A profile counts as new, though the server may have it. */
  get isStored() {
    return !this.isNewEvent || this.openedEvent.id > -1
  }

  get isWritable() {
    return this.selectedForm.isWritable
  }

  get hasEmbeddedEventFields() {
    return this.embeddedEventFieldNames.length > 0
  }

  get hasLockedEntryDateTime() {
    const { properties } = this.selectedForm
    return (
      properties['wexlo-app-lock_entry_datetime'] === 'TRUE' || properties['mobile-app-lock_entry_datetime'] === 'TRUE'
    )
  }

  /** Changes as time goes by, so it is worked out each time. */
  get isLocked() {
    return !this.isHeldBack && entryIsLocked(this.savedEvent, this.selectedForm.settings)
  }

  /** The entry can only be looked at. */
  get isReadOnly() {
    return !this.isWritable || this.isLocked
  }

  setDraftEvent(event: EventSnapshot) {
    this.draftEvent = new Event(event)
  }

  /** Goes on with an entry that is stored now. */
  setEvent(event: EventRecord) {
    this.savedEvent = event
    this.setupExistingEvent()
  }

  /** The stored entries of these people are gone. With the next save, what the form holds of them are entries of their own. */
  becomeNew(userIds: readonly number[]) {
    this.sentEntries.noteGone(userIds)
    // The others of a group still have theirs.
    if (this.sentEntries.note.ids.size > 0) return
    const { id, uuid, enteredBy, enteredOnTime, numberOfComments } = this.defaultEvent()
    this.savedEvent = null
    this.draftEvent = this.draftEvent.with({ id, uuid, enteredBy, enteredOnTime, numberOfComments, locked: false })
  }

  setQueueId(id: number | null) {
    this.queueId = id
    this.isHeldBack = false
  }

  setFormerAnswers(answers: readonly FormerAnswer[]) {
    this.formerAnswers = answers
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
    const startTime = date && nextQuarter(date)
    this.openWith(this.defaultEvent(startTime && { startTime, finishTime: addHours(startTime, 1) }))
  }

  setupExistingEvent() {
    if (this.savedEvent) this.openWith(this.savedEvent)
  }

  /** Without the person's profile the server is asked. Rejects when it cannot be read: a blank one would overwrite it. */
  async setupProfileEvent(known?: EventRecord | null) {
    const profile = known === undefined ? await this.selectedForm.getProfileEvent({ userId: this.userId }) : known
    this.isProfileForm = true
    this.openWith(profile ? { ...profile, locked: false } : this.defaultEvent())
  }

  /** From now on, this is what the form began with. */
  openWith(event: EventRecord) {
    this.openedEvent = event
    this.draftEvent = new Event(event)
  }

  getInitialValues() {
    return initialValuesOf(this)
  }

  getInitialFieldValue(start: FieldStart) {
    return initialFieldValue(this, start)
  }

  validationSchema() {
    return validationSchemaOf(this)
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

  /** The draft for the calculation engine. Values, if given, enter the draft first; their keys are plain names. */
  writeForCalculation(values?: FormValues) {
    return writeForCalculation(this.draftEvent, this.selectedForm, values)
  }

  /** What the engine has worked out, by form key. */
  readCalculated(reply: EventJSONValue) {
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
