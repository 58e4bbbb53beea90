import { makeAutoObservable, observableRef } from 'mobx'

import { FormType, logFailure } from '@/api'
import type { FormValues } from '@/forms/engine'

import type { FormRequest, FormSources } from '../loadForm'
import type { ReadyForm } from '../ReadyForm'
import { type SaveOptionKey, saveOptionsFor } from './saveOptions'
import { type Hindrance, SAVE_STEPS } from './saveSteps'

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
  private readonly ready: ReadyForm
  private readonly request: FormRequest
  private readonly sources: FormSources
  private timer: ReturnType<typeof setTimeout> | undefined

  constructor(ready: ReadyForm, request: FormRequest, sources: FormSources) {
    this.ready = ready
    this.request = request
    this.sources = sources
    makeAutoObservable<this, 'ready' | 'request' | 'sources' | 'timer'>(this, {
      outcome: observableRef,
      ready: false,
      request: false,
      sources: false,
      timer: false,
      // Entries lock as time goes by.
      isPossible: false,
    })
  }

  get options() {
    const { viewModel, form } = this.ready
    const { isOfflineMode } = this.sources.offline
    const { clickedThroughFrom } = this.request
    return saveOptionsFor({ viewModel, values: form.values, isOfflineMode, clickedThroughFrom })
  }

  /** Without a connection, only what the device keeps itself can be saved. */
  get lacksConnection() {
    const { isOfflineEntry, formType } = this.request
    return this.sources.offline.isOfflineMode && (!isOfflineEntry || formType === FormType.PROFILE)
  }

  get isPossible() {
    const { viewModel, form } = this.ready
    return (
      !this.isBusy &&
      !this.lacksConnection &&
      !viewModel.isReadOnly &&
      (form.dirty || viewModel.isNewEvent) &&
      this.options.some(({ disabled }) => !disabled)
    )
  }

  /** Without an option it takes the only one, or has the user choose. Whoever presses twice saves once. */
  async save(option = this.options.length === 1 ? this.options[0]?.key : undefined) {
    if (!this.isPossible) return
    if (!option) {
      this.enter('choosing')
      return
    }
    this.enter('saving')
    const outcome = await this.run(option)
    if (outcome.name === 'saved') {
      this.enter('saved')
      const isProfile = this.request.formType === FormType.PROFILE
      await new Promise<void>((resolve) => {
        this.timer = setTimeout(resolve, isProfile ? SAVED_PAUSE.profile : SAVED_PAUSE.entry)
      })
    }
    this.end(outcome)
  }

  endChoice() {
    if (this.phase === 'choosing') this.enter(null)
  }

  /** The form has left the screen: what a save does goes on, and leads nowhere any more. */
  stop() {
    clearTimeout(this.timer)
  }

  private get isBusy() {
    return this.phase === 'saving' || this.phase === 'saved'
  }

  private async run(option: SaveOptionKey): Promise<SaveOutcome> {
    const { ready, request, sources } = this
    const save = { ready, request, sources, option, values: ready.form.values }
    try {
      for (const step of SAVE_STEPS) {
        const hindrance = await step(save)
        if (hindrance) return hindrance
      }
      return { name: 'saved', option, values: save.values }
    } catch (error) {
      logFailure(`The form ${request.formId} could not be saved`, error)
      return { name: 'failed', error }
    }
  }

  private enter(phase: typeof this.phase) {
    this.phase = phase
  }

  private end(outcome: SaveOutcome) {
    this.phase = null
    this.outcome = outcome
  }
}
