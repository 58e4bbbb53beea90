import { when } from 'mobx'

import { inTime, PATIENCE } from '@/api'
import type { FormViewModel } from '@/forms/engine'
import { Fetched, observeFields } from '@/state'

import type { FormState } from '../values'
import type { EntryTimes } from './editTimes'
import { startWith } from './followConditions'
import { lastValuesAt } from './lastValuesAt'

interface Situation {
  /** The server's time offset, in milliseconds. */
  offset: number | undefined
  isOfflineMode: boolean
}

/** Moves an open entry to another time. The server may have to be asked first; a save waits for that. */
export class TimeChanges {
  /** What the entry takes over at the time that was chosen last. */
  private readonly lastValues = new Fetched<Awaited<ReturnType<typeof lastValuesAt>>>('The time of the entry')
  private readonly viewModel: FormViewModel
  private readonly form: FormState

  constructor(viewModel: FormViewModel, form: FormState) {
    this.viewModel = viewModel
    this.form = form
    observeFields(this, { except: ['lastValues', 'viewModel', 'form'] })
  }

  get isUnderWay() {
    return this.lastValues.isRunning
  }

  /**
   * A new entry also takes over the last values as of its new start. Rejects when the server doesn't give them, and nobody
   * has chosen another time since. Nothing has changed in that case.
   */
  async change({ start, finish }: EntryTimes, { offset, isOfflineMode }: Situation) {
    const { viewModel, form } = this
    form.flush()
    const failure = await this.lastValues.fetch(
      async () =>
        viewModel.isNewEvent && !isOfflineMode
          ? inTime(lastValuesAt(start, { viewModel, form }, offset), PATIENCE, 'the server')
          : [],
      (lastValues) => {
        startWith({ viewModel, form }, [...lastValues, ['__startTime', start], ['__finishTime', finish]])
        form.setFieldTouched('__startTime')
        form.setFieldTouched('__finishTime')
      },
    )
    if (failure) throw failure
  }

  /** Resolves once the entry has the time that was chosen last, and rejects when it can't have it. */
  async settle() {
    if (!this.isUnderWay) return
    await when(() => !this.isUnderWay)
    if (this.lastValues.failure) throw this.lastValues.failure
  }
}
