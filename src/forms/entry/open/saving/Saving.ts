import { FormType, logFailure } from '@/api'
import type { FormValues } from '@/forms/engine'
import { observeFields } from '@/state'

import { isKeptHere } from '../isKeptHere'
import { hasOldSummary } from '../linkedColumns'
import type { FormRequest, FormSources } from '../formRequest'
import type { ReadyForm } from '../ReadyForm'
import { type SaveOptionKey, saveOptionsFor } from './saveOptions'
import { type Hindrance, type Save, SAVE_STEPS, type SaveQuestion } from './saveSteps'

/** How a save has ended. */
export type SaveOutcome =
  | { name: 'saved'; option: SaveOptionKey; values: FormValues }
  | { name: 'failed'; error: unknown }
  | Hindrance

/** How long "Saved!" stays. */
const SAVED_PAUSE = { profile: 1500, entry: 2000 }

/** How an open form is saved: the ways that there are, and what the screen shows of the save that runs. */
export class Saving {
  /** Of the save that runs, or of the choice of how to save. */
  phase: 'choosing' | 'saving' | 'saved' | null = null
  /** Of the last save. Screens act on it: they show the first error, or leave the form. */
  outcome: SaveOutcome | null = null
  private ready: ReadyForm
  private readonly request: FormRequest
  private readonly sources: FormSources
  private readonly renew: Save['renew']
  /** The save that was begun last. */
  private newest: Save | null = null
  private timer: ReturnType<typeof setTimeout> | undefined

  /** `renew` gives the form as it is now, with all that this one holds. */
  constructor(ready: ReadyForm, request: FormRequest, sources: FormSources, renew: Save['renew']) {
    this.ready = ready
    this.request = request
    this.sources = sources
    this.renew = renew
    // Entries lock as time goes by, so what depends on it is worked out each time.
    observeFields(this, { except: ['request', 'sources', 'renew', 'newest', 'timer', 'isPossible', 'obstacle'] })
  }

  get options() {
    const { viewModel, form } = this.ready
    const { isOfflineMode } = this.sources.offline
    const { clickedThroughFrom } = this.request
    return saveOptionsFor({ viewModel, values: form.values, isOfflineMode, clickedThroughFrom })
  }

  /** Without a connection, only what the device keeps itself can be saved. */
  get lacksConnection() {
    const { offline } = this.sources
    return offline.isOfflineMode && !isKeptHere(this.ready.viewModel, offline)
  }

  /** A save runs, or its success is being told. */
  get isBusy() {
    return this.phase === 'saving' || this.phase === 'saved'
  }

  /** Whether a control that saves looks alive. Pressed all the same, as entries lock by the clock, it says what is in the way. */
  get isPossible() {
    const { viewModel, form } = this.ready
    // What could not be sent may only have to be looked through.
    const isHeldBack = Boolean(this.sources.queue.find(viewModel.queueId ?? -1)?.error)
    return (
      !this.isBusy &&
      !this.obstacle &&
      (form.dirty || viewModel.isNewEvent || isHeldBack || hasOldSummary(viewModel, form.values)) &&
      this.options.some(({ disabled }) => !disabled)
    )
  }

  /** Without an option it takes the only one, or has the user choose. Whoever presses twice saves once. */
  async save(option = this.onlyOption, accepted: Save['accepted'] = new Set()) {
    if (this.isBusy) return
    const { obstacle } = this
    if (obstacle) {
      this.end(obstacle)
      return
    }
    if (!option) {
      this.enter('choosing')
      return
    }
    const save = this.begin(option, accepted)
    const outcome = await this.run(save)
    if (!outcome) return
    if (save.isWaitedFor()) await this.finish(outcome)
    // Whoever has gone back to the form stays there, and learns that it was saved after all.
    else if (save.isNewest() && outcome.name === 'saved' && !this.ready.form.dirty) {
      await this.finish({ ...outcome, option: 'saveAndContinue' })
    }
  }

  /** Goes on with a save whose user has decided on what was in its way. Nobody is asked twice about the same. */
  goOn(option: SaveOptionKey) {
    return this.save(option, this.newest?.accepted)
  }

  /** The user wants to save what the question is about as it is. */
  accept({ name, option }: SaveQuestion) {
    return this.save(option, new Set(this.newest?.accepted).add(name))
  }

  /** What the form holds of an entry that was deleted elsewhere. */
  saveAsNew({ option, userIds }: Extract<Hindrance, { name: 'gone' }>) {
    const { links, viewModel } = this.ready
    const { params, queueId } = viewModel
    return this.goOnAfter(option, () => {
      if (queueId !== null) this.sources.queue.saveAsNew(queueId, params.enteredById)
      viewModel.becomeNew(userIds)
      links.startAnew()
    })
  }

  /** The user has said whether the entries that were sent are those on the server. */
  settleSimilar({ option, similarIds }: Extract<Hindrance, { name: 'maybeSaved' }>, isSame: boolean) {
    const { queueId, sentEntries } = this.ready.viewModel
    return this.goOnAfter(option, () => {
      if (queueId === null) sentEntries.noteSimilar(similarIds, isSame)
      else this.sources.queue.settleSimilar(queueId, isSame)
    })
  }

  endChoice() {
    if (this.phase === 'choosing') this.enter(null)
  }

  /** Back to the form when a save takes too long. The entry may still arrive: the next save looks for it first. */
  stopWaiting() {
    if (this.phase === 'saving') this.enter(null)
  }

  /**
   * The form has left the screen. What has been sent goes on, and leads nowhere any more. Nothing else is sent: it may have
   * been discarded, and somebody else may be there by then.
   */
  stop() {
    clearTimeout(this.timer)
    this.stopWaiting()
  }

  private get obstacle(): Hindrance | null {
    if (this.lacksConnection) return { name: 'disconnected' }
    const { others, viewModel } = this.ready
    return !viewModel.isWritable || others.isLocked ? { name: 'locked' } : null
  }

  private get onlyOption() {
    const [option, ...others] = this.options
    return option && !option.disabled && others.length === 0 ? option.key : undefined
  }

  private async goOnAfter(option: SaveOptionKey, noteAnswer: () => void) {
    try {
      noteAnswer()
    } catch (error) {
      // The device doesn't take it.
      this.end({ name: 'failed', error })
      return
    }
    await this.goOn(option)
  }

  private begin(option: SaveOptionKey, accepted: Save['accepted']) {
    const { ready, request, sources } = this
    const save: Save = {
      ready,
      request,
      sources,
      option,
      accepted,
      renew: async (isWanted) => this.goOnWith(await this.renew(isWanted)),
      isFormChanged: Promise.resolve(false),
      isKeptHere: false,
      outdatedBy: [],
      isStored: false,
      values: ready.form.values,
      isNewest: () => this.newest === save,
      isWaitedFor: () => this.newest === save && this.phase === 'saving',
    }
    this.newest = save
    this.phase = 'saving'
    this.outcome = null
    return save
  }

  private goOnWith(ready: ReadyForm) {
    this.ready = ready
    return ready
  }

  /** Gives nothing when the user went back to the form before anything was sent. */
  private async run(save: Save): Promise<SaveOutcome | null> {
    try {
      for (const step of SAVE_STEPS) {
        if (!save.isStored && !save.isWaitedFor()) return null
        const hindrance = await step(save)
        if (hindrance) return hindrance
      }
      return { name: 'saved', option: save.option, values: save.values }
    } catch (error) {
      logFailure(`The form ${this.request.formId} could not be saved`, error)
      return { name: 'failed', error }
    }
  }

  private async finish(outcome: SaveOutcome) {
    if (outcome.name === 'saved') {
      this.enter('saved')
      const isProfile = this.request.formType === FormType.PROFILE
      await new Promise<void>((resolve) => {
        this.timer = setTimeout(resolve, isProfile ? SAVED_PAUSE.profile : SAVED_PAUSE.entry)
      })
    }
    this.end(outcome)
  }

  private enter(phase: typeof this.phase) {
    this.phase = phase
  }

  private end(outcome: SaveOutcome) {
    this.phase = null
    this.outcome = outcome
  }
}
