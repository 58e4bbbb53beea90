import type { EventJSON, FormSchema } from '@/api'
import type { EventRecord, EventValue, EventValues, FieldValue } from '@/forms/engine'
import { health, type HealthRecord, type Period } from '@/platform/health'

import type { ReadableCategory, ReadableQuantity } from './HealthKitFormPermissions'
import { type HealthKitUserInfo, saveHealthEntry, setupKLEvent } from './setupKLEvent'

/** The times of a day's entry, and when what it tells of has begun. */
export interface Day extends Pick<EventRecord, 'startTime' | 'finishTime'> {
  samples: Period
}

/** What the health store has for a day. A sample that reaches into it from the day before belongs there. */
class HealthDay {
  readonly day: Day
  isEmpty = true

  constructor(day: Day) {
    this.day = day
  }

  category = (type: ReadableCategory) =>
    this.found(health.queryCategorySamples(type, { ...this.day.samples, strictStartDate: true }))

  quantity = (type: ReadableQuantity) =>
    this.found(health.queryQuantitySamples(type, { ...this.day.samples, strictStartDate: true }))

  /** A table with a row for each sample. */
  tableOf<Sample extends HealthRecord>(samples: readonly Sample[], columns: Columns<Sample>): EventValues {
    return Object.fromEntries(
      Object.entries(columns).map(([name, cell]) => [name, samples.map((sample) => cell(sample, this.day))]),
    )
  }

  private async found<Sample>(query: Promise<readonly Sample[]>) {
    const samples = await query
    if (samples.length > 0) this.isEmpty = false
    return samples
  }
}

type Cell<Sample extends HealthRecord> = (sample: Sample, day: Day) => FieldValue

/** What the cells of a table tell of a sample, by the names of the fields. */
export type Columns<Sample extends HealthRecord> = Readonly<Record<string, Cell<Sample>>>

/** Cells that several forms have. Times count from the entry's start, in milliseconds. */
export const start: Cell<HealthRecord> = ({ startDate }, { startTime }) => startDate.getTime() - startTime.getTime()
export const end: Cell<HealthRecord> = ({ endDate }, { startTime }) => endDate.getTime() - startTime.getTime()
export const source = ({ sourceRevision }: HealthRecord) => sourceRevision?.source.name ?? 'Apple HealthKit'

/** Nothing was found. */
const isBlank = (value: EventValue) => value === 0 || (Array.isArray(value) && value.length === 0)

/**
 * Makes what writes the entry of a day into one form, from what `read` gives for the form's fields. It is also given what is
 * stored of the day: a permission that was withdrawn, even for a single kind of data, and a new phone look like a day without
 * such data, and must not empty what is there.
 */
export const summarySync =
  (read: (health: HealthDay, stored: EventValues) => Promise<EventValues>) =>
  async (
    day: Day,
    schema: FormSchema,
    existingRecord: EventJSON | undefined,
    userInfo: HealthKitUserInfo,
    applicationId: number,
    offset?: number,
  ) => {
    const viewModel = await setupKLEvent(schema, userInfo, applicationId, existingRecord, day.startTime, offset)
    const stored = viewModel.savedEvent?.values
    const healthDay = new HealthDay(day)
    const found = Object.entries(await read(healthDay, stored ?? {}))
    if (healthDay.isEmpty && stored) return
    const values = Object.fromEntries(stored ? found.filter(([, value]) => !isBlank(value)) : found)
    await saveHealthEntry(viewModel, { startTime: day.startTime, finishTime: day.finishTime, values })
  }
