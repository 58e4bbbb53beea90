import type { EventJSON, FormSchema, UserRecord } from '@/api'
import {
  createFormViewModel,
  EventForm,
  type EventRecord,
  type EventValues,
  type FormViewModel,
  klFormToSimpleJSON,
  startsFromLastEntry,
} from '@/forms/engine'

/** The signed-in user, whom all health entries are about. */
export interface HealthKitUserInfo {
  user: UserRecord
  isAthlete?: boolean | undefined
  isCoach?: boolean | undefined
  /** Whether the entry may still be saved: it takes a while to prepare, and another may have signed in since. */
  isWanted?: () => boolean
}

class HealthForm extends EventForm {
  private readonly isWanted: () => boolean

  constructor(
    schema: FormSchema,
    { isAthlete = false, isCoach = false, isWanted = () => true }: Omit<HealthKitUserInfo, 'user'>,
  ) {
    super(klFormToSimpleJSON(schema), { userAnAthlete: isAthlete, userACoach: isCoach, isWritable: true })
    this.isWanted = isWanted
  }

  override async saveEvent(entry: Parameters<EventForm['saveEvent']>[0]) {
    if (!this.isWanted()) throw new Error('The entry is no longer wanted')
    return super.saveEvent(entry)
  }
}

/**
 * Prepares an entry of a health form: the server's record, which is then rewritten, or a new one. Rejects when the server
 * doesn't give what a new entry starts from.
 */
export async function setupKLEvent(
  schema: FormSchema,
  { user, ...context }: HealthKitUserInfo,
  applicationId: number,
  existingRecord: EventJSON | undefined,
  date = new Date(),
  offset = 0,
): Promise<FormViewModel> {
  const selectedForm = new HealthForm(schema, context)
  const viewModel = await createFormViewModel({
    formSchema: schema,
    eventFormModel: selectedForm,
    formattedEvent: selectedForm.read(existingRecord, offset),
    eventId: existingRecord && Number(existingRecord.value.id),
    formId: selectedForm.id,
    isGroupEntry: false,
    user,
    eventIsAboutUser: user,
    userId: user.id,
    enteredById: user.id,
    applicationId,
    restrictionPolicies: [],
    // Nobody reads this form, so no request is spent on its texts: a first sync makes hundreds of entries.
    translations: {},
  })
  if (existingRecord) {
    viewModel.setupExistingEvent()
    return viewModel
  }
  viewModel.setupNewEvent(date)
  if (selectedForm.formFields.some(startsFromLastEntry)) {
    const before = { unixTime: date.getTime(), userId: user.id, offset }
    viewModel.setInitialLastEvent(await selectedForm.getPreviousEvent(before))
  }
  return viewModel
}

/**
 * Saves a prepared entry with these values; fields that aren't among them keep what they hold. Rejects when the answer
 * proves no save, as `EventForm` does, so that callers can tell a refusal from silence.
 */
export async function saveHealthEntry(
  viewModel: FormViewModel,
  { values, ...times }: Pick<EventRecord, 'startTime' | 'finishTime' | 'values'>,
) {
  const { draftEvent, savedEvent, selectedForm } = viewModel
  const event = draftEvent.with({ ...times, values: { ...draftEvent.values, ...values } })
  // Most days are as they were, and another save could undo what somebody has just added to one.
  if (savedEvent && selectedForm.isStoredAs(event, selectedForm.write(savedEvent))) return
  viewModel.setDraftEvent(event)
  await viewModel.saveEvent()
}

interface Recording extends Pick<EventRecord, 'startTime' | 'finishTime' | 'values'> {
  /** What a clock showed at its start and end, by the names of the fields. */
  clockTimes: EventValues
}

/** Saves what was recorded at one moment. Once it is stored its times stay: its athlete may have travelled since. */
export const saveRecording = (viewModel: FormViewModel, { clockTimes, ...recording }: Recording) => {
  const { savedEvent } = viewModel
  if (!savedEvent) {
    return saveHealthEntry(viewModel, { ...recording, values: { ...recording.values, ...clockTimes } })
  }
  const { startTime, finishTime } = savedEvent
  return saveHealthEntry(viewModel, { startTime, finishTime, values: recording.values })
}
