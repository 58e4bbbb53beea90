import { compareStructural } from 'mobx'

import { type EventJSON, type EventJSONValue, logFailure } from '@/api'
import { type Field, type FormValues, type FormViewModel, isList } from '@/forms/engine'

import type { CalculationsStore } from '../calculations/CalculationsStore'
import { cellPath, type FormState } from '../values'
import { withLinkedColumns } from './linkedColumns'

export type CalculationRunner = Pick<CalculationsStore, 'runCalculations' | 'whenFinished'>

/** How long after a change the calculated fields follow. */
const PAUSE = 200

/** Keeps the calculated fields of an open form up to date with the others. */
export class FieldCalculator {
  private readonly viewModel: FormViewModel
  private readonly form: FormState
  private readonly runner: CalculationRunner
  /** Without linked records, and what sums them up. */
  private readonly ownFields: readonly Field[]
  /** By timer, what is to be calculated. */
  private readonly planned = new Map<ReturnType<typeof setTimeout>, number | undefined>()
  /** By athlete. */
  private readonly newestRuns = new Map<number | undefined, object>()
  /** Why the calculated fields of an athlete may hold what followed from earlier answers. */
  private readonly outdated = new Map<number | undefined, unknown>()

  constructor(viewModel: FormViewModel, form: FormState, runner: CalculationRunner) {
    this.viewModel = viewModel
    this.form = form
    this.runner = runner
    this.ownFields = viewModel.selectedForm.formFields.filter(
      ({ formItemType, isEmbeddedEvent, isEmbeddedReport }) =>
        !isEmbeddedEvent && !isEmbeddedReport && formItemType !== 'Related Event Summary',
    )
  }

  /**
   * In a group entry for the athlete at that position, without one for all of them. Never rejects: a form works, and can
   * be saved, without its sums.
   */
  async calculateFields(rowIndex?: number) {
    const { fieldsToBeCalculated, selectedForm } = this.viewModel
    if (fieldsToBeCalculated.length === 0) return
    try {
      await this.calculateRows(rowIndex)
    } catch (error) {
      logFailure(`The calculation of the form ${selectedForm.id}, ${selectedForm.name}`, error)
    }
  }

  /** Each change has its own calculation, shortly after it. */
  plan(rowIndex?: number) {
    const timer = setTimeout(() => {
      this.planned.delete(timer)
      void this.calculateFields(rowIndex)
    }, PAUSE)
    this.planned.set(timer, rowIndex)
  }

  /**
   * Resolves once the calculated fields hold what follows from the others. What failed is tried once more; what fails
   * again is the answer.
   */
  async settle() {
    const planned = new Set(this.planned.values())
    this.stop()
    await this.calculateAll(planned)
    await this.calculateAll(new Set(this.outdated.keys()))
    return [...this.outdated.values()]
  }

  stop() {
    for (const timer of this.planned.keys()) clearTimeout(timer)
    this.planned.clear()
  }

  private async calculateAll(rows: ReadonlySet<number | undefined>) {
    await Promise.all([...rows].map((row) => this.calculateFields(row)))
    await this.runner.whenFinished()
  }

  private async calculateRows(rowIndex: number | undefined) {
    const { isGroupEntry, userIds } = this.viewModel.params
    if (!isGroupEntry) {
      await this.calculate(undefined)
    } else if (rowIndex !== undefined && rowIndex >= 0) {
      await this.calculate(rowIndex)
    } else {
      const rows = (userIds ?? []).map((_, index) => index)
      const entries = rows.map((row) => this.readEntry(row))
      const written = entries.filter((entry) => entry !== null)
      await Promise.all(rows.map((row) => this.calculate(row, entries[row], written)))
    }
  }

  private async calculate(row: number | undefined, entry = this.readEntry(row), allEntries?: EventJSON[]) {
    if (!entry) return
    const run = {}
    this.newestRuns.set(row, run)
    const { value, failure } = await this.runner.runCalculations(this.viewModel, entry, row, allEntries)
    // The answer belongs to values that have changed since, if a later run has started.
    if (this.newestRuns.get(row) !== run) return
    if (failure) this.outdated.set(row, failure)
    else this.outdated.delete(row)
    if (value?.rows) this.take({ ...entry.value, ...value }, row)
  }

  /** Only what was calculated is written: whatever else was typed in the meantime stays. */
  private take(reply: EventJSONValue, row: number | undefined) {
    const results = this.viewModel.getNewParsedCalculationValues(reply)
    const changes = Object.entries(results).flatMap(([key, value]) => {
      const path = row === undefined ? key : cellPath(key, row)
      return compareStructural(this.form.valueAt(path), value) ? [] : [[path, value] as const]
    })
    if (changes.length > 0) this.form.setFieldValues(changes)
  }

  private readEntry(row: number | undefined) {
    const values = this.form.all
    const entry = this.viewModel.getFieldsCalculation(this.plainValues(values, row))
    if (!entry || row !== undefined || !this.viewModel.hasEmbeddedEventFields) return entry
    return withLinkedColumns(entry, this.viewModel, values)
  }

  /** The values by the fields' own names, in a group entry those of one athlete. Linked records aren't among them. */
  private plainValues(values: FormValues, row: number | undefined): FormValues {
    const { __startTime, __finishTime } = values
    const plain: FormValues = { __startTime, __finishTime }
    for (const { name, safeName } of this.ownFields) {
      const value = values[safeName]
      plain[name] = (isList(value) && row !== undefined ? value[row] : value) ?? null
    }
    return plain
  }
}
