import { type EventJSON, type EventJSONValue, IEventService, inTime, logFailure, type UserRecord } from '@/api'
import { askOfAthletes, type FormViewModel } from '@/forms/engine'
import { observeFields } from '@/state'
import type { SavedAccount } from '@/storage'

import { type EnginePage, LONGEST_WAIT } from './EnginePage'
import { parseFormSchema } from './parseFormSchema'

interface CalculationParts {
  readonly engine: Pick<EnginePage, 'calculate' | 'problems'>
  readonly user: {
    readonly user: UserRecord | null
    readonly applicationId: number | null
    readonly permissions: readonly string[]
    readonly isAthlete: boolean
    readonly isCoach: boolean
    readonly isAdmin: boolean
  }
  readonly accounts: { readonly currentAccount: Pick<SavedAccount, 'timezoneOffset'> | null }
  readonly offline: { readonly isOfflineMode: boolean }
}

export interface CalculationResult {
  /** The entry's value with its calculated fields filled. */
  value?: Partial<EventJSONValue> | undefined
  /** Why some of them may still hold what they held before. */
  failure?: unknown
}

/** How long a run may take before it shows, in milliseconds. Most have ended by then, during the pause after a change. */
const BLINK = 200

/** Has the engine fill the calculated fields of the form that is open. */
export class CalculationsStore {
  /** A run has gone on for a while, and none has ended since. */
  isCalculating = false
  private readonly runs = new Set<Promise<unknown>>()
  /** By the entries that it was asked for: one answer serves all athletes of a group entry. */
  private readonly answers = new WeakMap<EventJSON[], Promise<unknown>>()
  private readonly parts: CalculationParts | null

  /** Without its parts it calculates nothing. */
  constructor(parts: CalculationParts | null) {
    this.parts = parts
    observeFields(this, { except: ['runs', 'answers', 'parts'] })
  }

  get problems() {
    return this.parts?.engine.problems ?? {}
  }

  /**
   * Never rejects. In a group entry `userIndex` tells whose entry it is, and `allEntries` are those of all its athletes.
   */
  async runCalculations(
    viewModel: FormViewModel,
    entry: EventJSON,
    userIndex?: number,
    allEntries?: EventJSON[],
  ): Promise<CalculationResult> {
    const sign = setTimeout(() => this.setIsCalculating(true), BLINK)
    const run = this.calculate(viewModel, entry, userIndex, allEntries ?? [entry]).catch(failed)
    this.runs.add(run)
    const result = await run
    this.runs.delete(run)
    clearTimeout(sign)
    this.setIsCalculating(false)
    return result
  }

  /** Resolves once every run has ended and its result stands in the form: an entry is not saved with half its scores. */
  async whenFinished() {
    while (this.runs.size > 0) {
      await Promise.all(this.runs)
      // Whoever waits for a result takes it before the next timer.
      await new Promise((resolve) => {
        setTimeout(resolve)
      })
    }
  }

  private setIsCalculating(isCalculating: boolean) {
    this.isCalculating = isCalculating
  }

  private async calculate(
    viewModel: FormViewModel,
    entry: EventJSON,
    userIndex: number | undefined,
    allEntries: EventJSON[],
  ): Promise<CalculationResult> {
    if (viewModel.fieldsToBeCalculated.length === 0) return {}
    if (!this.parts) return {}
    const { engine, user } = this.parts
    const isOfAthlete = viewModel.params.isGroupEntry && userIndex !== undefined
    const userEventIsAbout = isOfAthlete ? viewModel.multipleUsersDetails[userIndex] : viewModel.userDetails
    if (!userEventIsAbout) throw new Error('Nobody knows whom the entry is about')

    // Without what the server knows, the run goes on as it does without a connection.
    let failure: unknown
    const answer = this.answers.get(allEntries) ?? this.aggregateData(viewModel, allEntries)
    this.answers.set(allEntries, answer)
    const aggregateData = await answer.catch((error: unknown) => {
      failure = failed(error).failure
      return {}
    })
    const message = await engine.calculate({
      applicationId: user.applicationId,
      formSchema: viewModel.rawFormOriginalSchema,
      eventForm: parseFormSchema(viewModel),
      currentUser: {
        ...user.user,
        permissions: user.permissions,
        isAthlete: user.isAthlete,
        isCoach: user.isCoach,
        isAdmin: user.isAdmin,
      },
      userEventIsAbout,
      entry: entry.value,
      aggregateData: onlyOf(userEventIsAbout, aggregateData),
      isProfile: viewModel.isProfileForm,
    })
    return { value: message ? JSON.parse(message) : {}, failure }
  }

  /** What the server knows of earlier entries. Only the engine reads it, and only for forms that look back. */
  private async aggregateData(viewModel: FormViewModel, currentEvents: EventJSON[]): Promise<unknown> {
    if (!this.parts || this.parts.offline.isOfflineMode || !viewModel.looksBack) return {}
    const { userId, userIds, isGroupEntry } = viewModel.params
    const people = (isGroupEntry && userIds) || [userId]
    const today = viewModel.draftEvent.startTime.getTime() + (this.parts.accounts.currentAccount?.timezoneOffset ?? 0)
    const request = viewModel.isProfileForm
      ? IEventService.findMostRecentProfileDataWithCurrentEvents
      : IEventService.findMostRecentDataWithCurrentEvents
    const known = askOfAthletes(people, async (ids) => {
      const events = currentEvents.filter(({ value }) => ids.includes(Number(value.userId)))
      return [await request(ids, viewModel.rawFormOriginalSchema.id, today, events)]
    })
    return Object.assign({}, ...(await inTime(known, LONGEST_WAIT, 'the server')))
  }
}

/** The engine reads what is known of one person, and would else be handed that of the whole group for each athlete. */
function onlyOf({ id }: UserRecord, aggregateData: unknown) {
  const own: unknown = Object(aggregateData)[id]
  return own === undefined ? aggregateData : { [id]: own }
}

function failed(failure: unknown) {
  logFailure('[CALCULATIONS]', failure)
  return { failure }
}
