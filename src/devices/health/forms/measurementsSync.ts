/*
 * Fills the measurements form with a row for each single measurement and with totals for the day.
 * The rows are gathered type by type, converted to the form's units and joined with stored rows of
 * types that now have no samples. The totals go through countOnce first, so that steps counted by
 * both phone and watch aren't added twice.
 */
import type { EventValue, EventValues } from '@/forms/engine'
import type { Quantity, QuantitySample } from '@/platform/health'

import { countOnce } from './countOnce'
import type { ReadableQuantity } from './HealthKitFormPermissions'
import { type Columns, end, source, start, summarySync } from './summarySync'

type Convert = (measured: Quantity) => Quantity

const MMOL_PER_LITRE = 'mmol/L'
/** 1 mmol of glucose in a litre is as much as this many mg in 100 ml. */
const GLUCOSE = 18.0156

/** What has a row for each sample, in the table's order. */
const MEASUREMENTS: readonly (readonly [label: string, type: ReadableQuantity, convert?: Convert])[] = [
  // Spelt as reports know it.
  ['Envionmental Sound Levels', 'HKQuantityTypeIdentifierEnvironmentalAudioExposure'],
  ['Heart Rate Variability', 'HKQuantityTypeIdentifierHeartRateVariabilitySDNN'],
  ['Weight', 'HKQuantityTypeIdentifierBodyMass'],
  [
    'Body Fat Percentage',
    'HKQuantityTypeIdentifierBodyFatPercentage',
    ({ quantity, unit }) => ({ quantity: quantity * 100, unit }),
  ],
  ['Height', 'HKQuantityTypeIdentifierHeight'],
  ['Insulin Delivery', 'HKQuantityTypeIdentifierInsulinDelivery'],
  [
    'Blood Glucose',
    'HKQuantityTypeIdentifierBloodGlucose',
    ({ quantity, unit }) => ({ quantity: unit === 'mg/dL' ? quantity / GLUCOSE : quantity, unit: MMOL_PER_LITRE }),
  ],
  ['VO2 Max', 'HKQuantityTypeIdentifierVO2Max'],
]

/**
 * One function for each column. Measurement Time is the duration in milliseconds, so 0 for a
 * sample of a single moment.
 */
const TABLE: Columns<QuantitySample & { label: string }> = {
  Measurement: ({ label }) => label,
  'Measurement Value': ({ quantity }) => quantity,
  'Measurement Unit': ({ unit }) => unit,
  'Measurement Source': source,
  'Measurement Time': ({ startDate, endDate }) => endDate.getTime() - startDate.getTime(),
  'Measurement Start': start,
  'Measurement End': end,
}

const amount = ({ quantity }: Quantity) => quantity
/**
 * The conversion answers in two shapes, told apart by `value`: 100 kcal stays 100, while 100 kJ
 * becomes about 23.9.
 */
const energy = (sample: Quantity) => {
  const converted = convertToUnit(sample, 'Cal')
  return 'value' in converted ? converted.value : converted.quantity
}

/** What is added up over the day. */
const TOTALS: readonly (readonly [field: string, type: ReadableQuantity, amount: (sample: Quantity) => number])[] = [
  ['Steps', 'HKQuantityTypeIdentifierStepCount', amount],
  ['Active Energy Burned', 'HKQuantityTypeIdentifierActiveEnergyBurned', energy],
  ['Resting Energy Burned', 'HKQuantityTypeIdentifierBasalEnergyBurned', energy],
  ['Flights Climbed', 'HKQuantityTypeIdentifierFlightsClimbed', amount],
  ['Stand Hours', 'HKQuantityTypeIdentifierAppleStandTime', ({ quantity }) => quantity / 60],
]

const CALORIES = new Set(['Cal', 'kcal'])

/** Gives a sample in calories as it is, and the amount of another one, which is in kilojoules, as `value`. */
function convertToUnit<Sample extends Quantity>(sample: Sample, unit: 'Cal') {
  return CALORIES.has(sample.unit) ? sample : { unit, value: sample.quantity * 0.2390057361376673 }
}

/**
 * A column that is missing or isn't a list counts as empty.
 */
const cellsOf = (values: EventValues, column: string): readonly EventValue[] => {
  const cells = values[column]
  return Array.isArray(cells) ? cells : []
}

/** The table with those of its stored rows that the health store knows nothing of. */
function withStoredRows(table: EventValues, stored: EventValues): EventValues {
  // Goes by label: one new Weight replaces all stored Weight rows, while a stored Height stays if
  // the phone has none. Kept rows come before the new ones.
  const found = new Set(cellsOf(table, 'Measurement'))
  const kept = [...cellsOf(stored, 'Measurement').entries()].filter(([, label]) => label && !found.has(label))
  return Object.fromEntries(
    Object.keys(table).map((name) => {
      // A column shorter than the others is filled with null, or its later cells would slip into
      // the wrong rows.
      const cells = cellsOf(stored, name)
      return [name, [...kept.map(([row]) => cells[row] ?? null), ...cellsOf(table, name)]]
    }),
  )
}

export const measurementsSync = summarySync(async (day, stored) => {
  const rows = []
  for (const [label, type, convert] of MEASUREMENTS) {
    // The converted amount is spread after the sample and so replaces its quantity and unit, while
    // times and source remain: body fat of 0.25 becomes 25.
    for (const sample of await day.quantity(type)) rows.push({ ...sample, ...convert?.(sample), label })
  }
  const totals: Record<string, EventValue> = {}
  for (const [field, type, amountOf] of TOTALS) {
    // Starting at 0 gives a type without samples a total of 0.
    totals[field] = countOnce(await day.quantity(type)).reduce((sum, counted) => sum + amountOf(counted), 0)
  }
  return { ...withStoredRows(day.tableOf(rows, TABLE), stored), ...totals }
})
