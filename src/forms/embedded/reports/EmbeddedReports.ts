import { inTime, PATIENCE } from '@/api'
import { columnType, compareCells } from '@/components'
import {
  type EmbeddedReportValue,
  type Field,
  type FormViewModel,
  getEmbeddedReportValue,
  isList,
  sortStrings,
  toDisplayDateFormat,
} from '@/forms/engine'
import { embeddedReportProperties, type FormState, type ReadyForm, runReport } from '@/forms/entry'
import { Fetched, observeFields } from '@/state'

/** The columns that a report has besides its fields, as the server calls them. */
export const EVENT_DATA_HEADERS = { DATE: 'Date', ABOUT: 'About', BY: 'by' } as const

const isRecordOfReport = (value: unknown): value is EmbeddedReportValue =>
  typeof value === 'object' && value !== null && 'eventDateString' in value

/** The report that a field of an open form shows, and the order of its records. */
export class EmbeddedReports {
  sortBy: string
  isSortedAscending: boolean
  readonly field: Field
  private readonly newest: Fetched<readonly EmbeddedReportValue[]>
  private readonly form: FormState
  private readonly viewModel: Pick<FormViewModel, 'userId' | 'params'>

  constructor(field: Field, { form, viewModel }: Pick<ReadyForm, 'form' | 'viewModel'>) {
    this.field = field
    this.form = form
    this.viewModel = viewModel
    this.newest = new Fetched(`The report in the field "${field.name}"`)
    const { 'report-sort-by': sortBy, 'report-sort-direction': direction } = field.properties
    this.sortBy = sortBy || EVENT_DATA_HEADERS.DATE
    this.isSortedAscending = direction === 'Ascending'
    observeFields(this, { except: ['field', 'newest', 'form', 'viewModel'] })
  }

  /** The records are those of before, because the report could not be run again. */
  get failure() {
    return this.newest.failure
  }

  get isRunning() {
    return this.newest.isRunning
  }

  get value(): readonly EmbeddedReportValue[] {
    const held = this.form.values[this.field.safeName]
    return isList(held) ? held.filter(isRecordOfReport) : []
  }

  /** In the order in which they show. */
  get records() {
    const order = this.sortBy === EVENT_DATA_HEADERS.DATE ? byDate : this.orderByText()
    const ascending = this.value.toSorted(order)
    return this.isSortedAscending ? ascending : ascending.toReversed()
  }

  /** The other way round when it is sorted by that column already. */
  toggleSortBy(key: string) {
    this.isSortedAscending = key === this.sortBy && !this.isSortedAscending
    this.sortBy = key
  }

  /** After one of its records was saved. When it fails, the records stay as they were. */
  async runAgain() {
    const { field, form, viewModel } = this
    await this.newest.fetch(
      async () => {
        const report = await inTime(runReport(field, viewModel.userId), PATIENCE, 'the server')
        if (!report) throw new Error('There is no report in the answer')
        return getEmbeddedReportValue(report, viewModel.params.dateFormat) ?? []
      },
      (value) => {
        form.setFieldValue(field.safeName, value)
        // Nobody has to save what the form only shows.
        form.keepAsStored(field.safeName)
      },
    )
  }

  /** By the first text that a record has in the column. Those without one come last. */
  private orderByText() {
    const { nameToIndex } = embeddedReportProperties(this.field)
    const column = nameToIndex[this.sortBy] ?? 0
    const cells = this.value.flatMap(({ values }) => values.map((row) => row[column]))
    const formField = this.field.embeddedFormSchema?.formFields?.find(({ name }) => name === this.sortBy)
    const type = columnType(cells, formField?.formItemType)
    const compare = compareCells(type, toDisplayDateFormat(this.viewModel.params.dateFormat || 'dd-MM-yyyy'))
    const textOf = ({ values }: EmbeddedReportValue) => values.map((row) => row[column]).find(Boolean)
    return (one: EmbeddedReportValue, other: EmbeddedReportValue) => {
      const [first, second] = [textOf(one), textOf(other)]
      return type !== 'string' && first && second ? compare(first, second) : sortStrings(first, second)
    }
  }
}

const byDate = (one: EmbeddedReportValue, other: EmbeddedReportValue) => (one.eventDate ?? 0) - (other.eventDate ?? 0)
