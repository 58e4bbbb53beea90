import { compareStructural, runInAction } from 'mobx'

import { type EventJSON, type EventJSONValue, logFailure } from '@/api'
import { type Field, type FormValues, type FormViewModel, isList, isUnreadColumn, unescapedName } from '@/forms/engine'

import type { CalculationResult, CalculationsStore } from '../calculations/CalculationsStore'
import { cellPath, type FormState } from '../values'
import { withLinkedColumns } from './linkedColumns'

export type CalculationRunner = Pick<CalculationsStore, 'runCalculations' | 'whenFinished'>

/** How long after a change the calculated fields follow. */
const PAUSE = 200

/** How long after a change the work for them begins. By then the change itself is on the screen. */
const HEAD_START = 30

/** Of one athlete in a group entry. */
interface Run {
  row: number | undefined
  entry: EventJSON
  result: Promise<CalculationResult>
}

interface Calculation {
  /** What the form held, with what has been calculated from it since. */
  values: FormValues
  rowIndex: number | undefined
  runs: readonly Run[]
}

/** Keeps the calculated fields of an open form up to date with the others. */
export class FieldCalculator {
  private readonly viewModel: FormViewModel
  private readonly form: FormState
  private readonly runner: CalculationRunner
  /** Without linked records, and what sums them up. */
  private readonly ownFields: readonly Field[]
  /** By timer, what is to be calculated. */
  private readonly planned = new Map<ReturnType<typeof setTimeout>, number | undefined>()
  private headStart: ReturnType<typeof setTimeout> | undefined
  private newest: Calculation | null = null
  /** By athlete. */
  private readonly newestRuns = new Map<number | undefined, Run>()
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
      const calculation = this.begin(rowIndex)
      await Promise.all(calculation.runs.map((run) => this.finish(calculation, run)))
    } catch (error) {
      logFailure(`The calculation of the form ${selectedForm.id}, ${selectedForm.name}`, error)
    }
  }

  /** Each change has its own calculation, shortly after it. In the meantime the server is asked, and the engine works. */
  plan(rowIndex?: number) {
    const { fieldsToBeCalculated, params } = this.viewModel
    if (fieldsToBeCalculated.length === 0) return
    clearTimeout(this.headStart)
    // In a group the next athlete's value comes first, and would have the same worked out again.
    if (!params.isGroupEntry) this.headStart = setTimeout(() => this.beginAhead(), HEAD_START)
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
    clearTimeout(this.headStart)
    for (const timer of this.planned.keys()) clearTimeout(timer)
    this.planned.clear()
  }

  private async calculateAll(rows: ReadonlySet<number | undefined>) {
    await Promise.all([...rows].map((row) => this.calculateFields(row)))
    await this.runner.whenFinished()
  }

  private beginAhead() {
    try {
      this.begin(undefined)
    } catch {
      // It fails again when its time has come, and is logged then.
    }
  }

  /** What follows from the values as they stand. It may be under way already, or known. */
  private begin(rowIndex: number | undefined) {
    const values = this.form.all
    if (this.newest?.values === values && this.newest.rowIndex === rowIndex) return this.newest
    const entries = this.rowsOf(rowIndex).flatMap((row) => {
      const entry = this.readEntry(row)
      return entry ? [{ row, entry }] : []
    })
    const allEntries = entries.map(({ entry }) => entry)
    const runs = entries.map(({ row, entry }) => {
      const result = this.runner.runCalculations(this.viewModel, entry, row, allEntries)
      return { row, entry, result }
    })
    for (const run of runs) this.newestRuns.set(run.row, run)
    this.newest = { values, rowIndex, runs }
    return this.newest
  }

  private rowsOf(rowIndex: number | undefined) {
    const { isGroupEntry, userIds } = this.viewModel.params
    if (!isGroupEntry) return [undefined]
    return rowIndex !== undefined && rowIndex >= 0 ? [rowIndex] : (userIds ?? []).map((_, index) => index)
  }

  private async finish(calculation: Calculation, run: Run) {
    const { value, failure } = await run.result
    // The answer belongs to values that have changed since, if a later run has started.
    if (this.newestRuns.get(run.row) !== run) return
    if (failure) this.outdated.set(run.row, failure)
    else this.outdated.delete(run.row)
    // What failed is asked for anew.
    if (failure && this.newest === calculation) this.newest = null
    if (!value?.rows) return
    const reply = { ...run.entry.value, ...value }
    runInAction(() => {
      const isOfNow = this.form.all === calculation.values
      this.take(reply, run.row)
      if (isOfNow) calculation.values = this.form.all
    })
  }

  /** Only what was calculated is written: whatever else was typed in the meantime stays. */
  private take(reply: EventJSONValue, row: number | undefined) {
    const results = this.viewModel.readCalculated(reply)
    const changes = Object.entries(results).flatMap(([key, value]) => {
      const path = row === undefined ? key : cellPath(key, row)
      return compareStructural(this.form.valueAt(path), value) ? [] : [[path, value] as const]
    })
    if (changes.length > 0) this.form.setFieldValues(changes)
  }

  private readEntry(row: number | undefined) {
    const values = this.form.all
    const { hasEmbeddedEventFields, params } = this.viewModel
    const entry = this.viewModel.writeForCalculation(this.plainValues(values, row))
    if (!entry) return null
    if (row !== undefined) {
      // The server is asked what it knows of each athlete.
      return { ...entry, value: { ...entry.value, userId: String(params.userIds?.[row] ?? params.userId) } }
    }
    return hasEmbeddedEventFields ? withLinkedColumns(entry, this.viewModel, values) : entry
  }

  /** The values by the fields' own names, in a group entry those of one athlete. Linked records aren't among them. */
  private plainValues(values: FormValues, row: number | undefined): FormValues {
    const { __startTime, __finishTime } = values
    const plain: FormValues = { __startTime, __finishTime }
    for (const { name, safeName } of this.ownFields) {
      const value = values[safeName]
      plain[name] = (isList(value) && row !== undefined ? value[row] : value) ?? null
    }
    for (const [key, texts] of Object.entries(values)) if (isUnreadColumn(key)) plain[unescapedName(key)] = texts
    return plain
  }
}
