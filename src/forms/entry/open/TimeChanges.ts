import { inTime, PATIENCE } from '@/api'
import type { FormViewModel } from '@/forms/engine'
import { observeFields } from '@/state'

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
  private underWay: Promise<void> | null = null
  private newest: object | null = null
  private readonly viewModel: FormViewModel
  private readonly form: FormState

  constructor(viewModel: FormViewModel, form: FormState) {
    this.viewModel = viewModel
    this.form = form
    observeFields(this, { except: ['newest', 'viewModel', 'form'] })
  }

  get isUnderWay() {
    return this.underWay !== null
  }

  /** Rejects when the server doesn't give what the entry takes over then. Nothing has changed in that case. */
  async change(times: EntryTimes, situation: Situation) {
    const change = this.make(times, situation)
    this.begin(change)
    try {
      await change
    } catch (error) {
      // Nobody waits for the time that was chosen before this one.
      if (this.underWay === change) throw error
    } finally {
      this.end(change)
    }
  }

  /** Resolves once the entry has the time that was chosen last, and rejects when it can't have it. */
  async settle() {
    await this.underWay
  }

  /** A new entry also takes over the last values as of its new start. */
  private async make({ start, finish }: EntryTimes, { offset, isOfflineMode }: Situation) {
    const { viewModel, form } = this
    const run = {}
    this.newest = run
    form.flush()
    const lastValues =
      viewModel.isNewEvent && !isOfflineMode
        ? await inTime(lastValuesAt(start, { viewModel, form }, offset), PATIENCE, 'the server')
        : []
    if (this.newest !== run) return
    startWith({ viewModel, form }, [...lastValues, ['__startTime', start], ['__finishTime', finish]])
    form.setFieldTouched('__startTime')
    form.setFieldTouched('__finishTime')
  }

  private begin(change: Promise<void>) {
    this.underWay = change
  }

  private end(change: Promise<void>) {
    if (this.underWay === change) this.underWay = null
  }
}
