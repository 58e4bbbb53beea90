/*
 * Turns one workout and the heart rates measured during it into the values of an entry. The values
 * that the entry starts from are read first, because the heart rate zones are worked out with them
 * and because they fill what the workout doesn't tell. The result goes to `saveRecording`, which
 * decides whether the times are written too.
 */
import { startOfDay } from 'date-fns'

import { type EventValues, type FormViewModel, splitFormValues, unescapedName } from '@/forms/engine'
import { health, type Quantity, type Workout } from '@/platform/health'

import { workoutActivityTypes } from './caseNames'
import { mapHeartRateZones } from './heartRateZones'
import { saveRecording } from './setupKLEvent'

/** Writes a workout into its entry, and saves that. The date of birth is "yyyy-MM-dd" unless a format is given. */
export async function workoutSync(
  workout: Workout,
  viewModel: FormViewModel,
  dateOfBirth?: string | null,
  dateFormat?: string,
) {
  const { startDate, endDate, device, sourceRevision, totalEnergyBurned } = workout
  const samples = await health.queryQuantitySamples('HKQuantityTypeIdentifierHeartRate', {
    from: startDate,
    to: endDate,
    unit: 'count/min',
  })
  const ownValues = valuesByName(viewModel)
  const { maxHeartRate, zones } = mapHeartRateZones(samples, workout, ownValues, dateOfBirth, dateFormat)
  // The zones are numbered from 1, so the time of `zones[0]` goes into "HR Zone 1 Duration".
  const durations = Object.fromEntries(zones.map(({ time }, index) => [`HR Zone ${index + 1} Duration`, time]))
  // Heart rates that the app may no longer read were measured all the same.
  const isKept = samples.length === 0 && Object.keys(durations).some((name) => Number(ownValues[name]) > 0)
  // Both clock times count from the midnight before the start, so one from 23:30 to 00:30 ends at
  // 24.5 hours, 88,200,000 ms, and not before it began.
  const midnight = startOfDay(startDate).getTime()
  const metadata = Object.entries(workout.metadata ?? {}).map(([key, value]) => [key, textOf(value)] as const)

  // Later spreads win: the entry's own values come first, and a metadata key that is named like a
  // field above it replaces that field.
  await saveRecording(viewModel, {
    startTime: startDate,
    finishTime: endDate,
    clockTimes: { 'Activity Start': startDate.getTime() - midnight, 'Activity End': endDate.getTime() - midnight },
    values: {
      ...ownValues,
      'Activity Name': workoutActivityTypes[workout.workoutActivityType] ?? '',
      'Start UTC': startDate.toISOString(),
      'End UTC': endDate.toISOString(),
      'Total Distance': inMetres(workout.totalDistance),
      'Total Calories': totalEnergyBurned?.quantity ?? '',
      'Data Source': device?.hardwareVersion ?? '',
      'Source name': sourceRevision?.source.name ?? '',
      'Source ID': sourceRevision?.source.bundleIdentifier ?? '',
      'HealthKit UUID': workout.uuid,
      ...(!isKept && { 'Workout Max HR': maxHeartRate, ...durations }),
      ...Object.fromEntries(metadata),
      'Metadata Key': metadata.map(([key]) => key),
      'Metadata Value': metadata.map(([, value]) => value),
    },
  })
}

/** What the entry starts from. An open form goes by escaped names, an entry by plain ones. */
function valuesByName(viewModel: FormViewModel): EventValues {
  const { fieldValues } = splitFormValues(viewModel.getInitialValues())
  return Object.fromEntries(Object.entries(fieldValues).map(([key, value]) => [unescapedName(key), value]))
}

const METRES: Readonly<Record<string, number>> = { km: 1000, mi: 1609.34 }

const inMetres = (distance: Quantity | undefined) => (distance ? distance.quantity * (METRES[distance.unit] ?? 0) : 0)

function textOf(value: unknown) {
  // `Object` turns null and undefined into an empty object, so that taking it apart can't throw. A
  // quantity of 21 with the unit "degC" becomes "21degC", and true becomes "true".
  const { quantity, unit }: Partial<Quantity> = Object(value)
  if (quantity !== undefined) return `${quantity}${unit}`
  return typeof value === 'string' ? value : JSON.stringify(value)
}
