/*
 * Builds view models, entries and save settings for tests from as little as a list of field names.
 * Each helper fills in defaults and spreads the caller's changes last, so a test states only what
 * matters to it.
 */
import { createI18n, i18n } from '@/i18n'

import type { EventRecord, EventValues } from '../Event'
import { EventForm } from '../EventForm'
import type { SchemaItem } from '../FormDefinition'
import { klFormToSimpleJSON } from '../klFormToSimpleJSON'
import { FormViewModel, type FormViewModelParams } from './FormViewModel'
import type { SaveSettings } from './saving'

type TestField = Partial<NonNullable<SchemaItem['value']>> & { name: string }

interface TestForm {
  properties?: Record<string, string>
  params?: Partial<FormViewModelParams>
  savedEvent?: EventRecord
}

export const column = (name: string, field: Partial<TestField> = {}): TestField => ({
  name,
  formItemType: 'Single Line Text',
  multipleRecords: true,
  ...field,
})

/** Opens a form of one section for an athlete with the restriction policy 7. */
export function openViewModel(fields: readonly TestField[], { properties = {}, params, savedEvent }: TestForm = {}) {
  // The raw definition and the simplified one come from this same object, so they can't contradict
  // each other.
  const rawFormOriginalSchema = {
    id: 12,
    name: 'Training',
    properties,
    children: [{ children: [{ children: fields.map((value) => ({ value })) }] }],
  }
  // A saved event doesn't bring its id along: `eventId` stays null unless the test sets it in
  // `params`.
  return new FormViewModel(
    {
      params: {
        formId: 12,
        eventId: null,
        userId: 1,
        userIds: null,
        isGroupEntry: false,
        enteredById: 1,
        applicationId: 5,
        isOfflineEntry: false,
        ...params,
      },
      selectedForm: new EventForm(klFormToSimpleJSON(rawFormOriginalSchema)),
      rawFormOriginalSchema,
      userDetails: null,
      restrictionPolicyIds: [7],
      i18n: createI18n('en', i18n.texts),
    },
    savedEvent ?? null,
  )
}

/**
 * The draft of a form without fields supplies whatever isn't given. `values` within `changes`
 * would win over the first argument.
 */
export const entryOf = (values: EventValues, changes: Partial<EventRecord> = {}) =>
  openViewModel([]).draftEvent.with({ values, ...changes })

/** Of a save that the user waits for. */
export const saveSettings = (changes: Partial<SaveSettings> = {}): SaveSettings => ({
  isOfflineEntry: false,
  isEmbeddedEvent: false,
  isLocking: false,
  needsStored: true,
  saveEntryToQueue: () => {},
  // Each call gives 1, so a test that queues several entries has to pass its own.
  newQueueId: () => 1,
  // The same event comes back, as if there were nothing to work out.
  recalculate: (event) => Promise.resolve(event),
  offset: undefined,
  heldIds: Object.assign([], { add() {} }),
  isWaitingHere: () => false,
  isWaitedFor: () => true,
  isNewest: () => true,
  ...changes,
})
