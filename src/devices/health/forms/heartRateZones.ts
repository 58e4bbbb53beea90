/*
 * Finds the highest heart rate of a workout and how long the athlete spent in each of five zones.
 * The athlete's own maximum comes first, then one by age, and a higher measured value beats both.
 * The zone limits are percentages of the result, so it must be settled before samples are
 * assigned.
 */
import { addYears, differenceInYears, isValid, parse } from 'date-fns'

import type { EventValues } from '@/forms/engine'
import type { HealthRecord, QuantitySample } from '@/platform/health'

export interface HeartRateZone {
  /** Beats per minute. */
  min: number
  max: number
  /** Spent in it, in milliseconds. */
  time: number
}

const ZONES = [1, 2, 3, 4, 5]
/**
 * The lowest age used, and also the one for a date that can't be read.
 */
const YOUNGEST = 16

/** The athlete's own limits stand in the form; without them, the zones stay at 0. */
export function mapHeartRateZones(
  samples: readonly Pick<QuantitySample, 'quantity' | 'endDate'>[],
  workout: Pick<HealthRecord, 'startDate'>,
  formValues: EventValues,
  dateOfBirth?: string | null,
  dateFormat = 'yyyy-LL-dd',
): { maxHeartRate: number; zones: HeartRateZone[] } {
  // Empty or unreadable fields give 0, which lets the next source take over.
  const numberIn = (name: string) => Number(formValues[name]) || 0
  const expected = numberIn('Athlete Max HR') || (dateOfBirth ? maxHeartRateAt(ageOf(dateOfBirth, dateFormat)) : 0)
  const maxHeartRate = samples.reduce((highest, { quantity }) => Math.max(highest, quantity), expected)
  if (!('HR Zone 1 Lower Percentage' in formValues)) {
    return { maxHeartRate, zones: ZONES.map(() => ({ min: 0, max: 0, time: 0 })) }
  }

  const limit = (zone: number, end: 'Lower' | 'Upper') =>
    percentageCalculation(maxHeartRate, numberIn(`HR Zone ${zone} ${end} Percentage`))
  const zones = ZONES.map((zone) => ({ min: limit(zone, 'Lower'), max: limit(zone, 'Upper'), time: 0 }))
  // The upper limit belongs to the next zone; only the last zone includes its own, or the maximum
  // itself would count nowhere.
  const holds = ({ min, max }: HeartRateZone, quantity: number, isLast: boolean) =>
    quantity >= min && (quantity < max || (isLast && quantity === max))
  // Time since the previous sample goes to the zone of the later one.
  let measuredUntil = workout.startDate.getTime()
  for (const { quantity, endDate } of samples) {
    // Watch and chest strap may measure at once: no second counts twice.
    const time = Math.max(0, endDate.getTime() - measuredUntil)
    measuredUntil += time
    for (const [index, zone] of zones.entries()) {
      if (holds(zone, quantity, index === zones.length - 1)) zone.time += time
    }
  }
  return { maxHeartRate, zones }
}

const percentageCalculation = (whole: number, percentage: number) => Math.round((whole * percentage) / 100)

const maxHeartRateAt = (age: number) => 207 - 0.7 * age

/** In years and parts of one. */
function ageOf(dateOfBirth: string, dateFormat: string) {
  const birth = parse(dateOfBirth, dateFormat, 0)
  if (!isValid(birth)) return YOUNGEST
  const now = Date.now()
  const years = differenceInYears(now, birth)
  // The birthdays around today, between which the part of a year is measured.
  const [last, next] = [addYears(birth, years).getTime(), addYears(birth, years + 1).getTime()]
  return Math.max(YOUNGEST, years + (now - last) / (next - last))
}
