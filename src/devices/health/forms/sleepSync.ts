import { addMinutes, startOfDay } from 'date-fns'

import { readText } from '@/api'
import type { FormViewModel } from '@/forms/engine'
import { type CategorySample, health } from '@/platform/health'

import { sleepStages } from './caseNames'
import { saveRecording } from './setupKLEvent'
import { source } from './summarySync'

/** Writes a stretch of sleep into its entry, and saves that. It belongs to the day on which it ends. */
export async function sleepSync(sample: CategorySample, viewModel: FormViewModel) {
  const { startDate, endDate, metadata } = sample
  const heartRates = await health.queryQuantitySamples('HKQuantityTypeIdentifierHeartRate', {
    from: startDate,
    to: endDate,
    unit: 'count/min',
  })
  const beats = heartRates.reduce((sum, { quantity }) => sum + (quantity || 0), 0)
  const midnight = startOfDay(endDate).getTime()
  const stage = sleepStages[sample.value] ?? ''

  await saveRecording(viewModel, {
    startTime: endDate,
    finishTime: addMinutes(endDate, 15),
    clockTimes: { 'Sleep Start': startDate.getTime() - midnight, 'Sleep End': endDate.getTime() - midnight },
    values: {
      'Sleep Data Source': source(sample),
      'Sleep Type': stage,
      Asleep: stage.startsWith('asleep') ? 1 : 0,
      'Deep Sleep': stage === 'asleepDeep' ? 1 : 0,
      // An entry keeps the one that it has when heart rates can no longer be read.
      ...(beats > 0 && { 'Average HR': Math.round(beats / heartRates.length) }),
      'Sleep HKTimeZone': readText(metadata?.['HKTimeZone']) ?? 'UTC',
      'Sleep HKWasUserEntered': metadata?.['HKWasUserEntered'] ? 'Yes' : 'No',
      'HealthKit UUID': sample.uuid,
    },
  })
}
