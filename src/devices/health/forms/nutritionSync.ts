/*
 * Adds up what was eaten and drunk in a day, and writes it into that day's entry. `summarySync`
 * does all the work around the reading: it prepares the entry, hands over the day as an object
 * that can be queried, and saves what comes back. What is given to it here turns the table into
 * one query per field, one after another, and returns the sums under the names of the table, which
 * are thus also the names they are saved by.
 */
import type { EventValue } from '@/forms/engine'

import type { ReadableQuantity } from './HealthKitFormPermissions'
import { summarySync } from './summarySync'

/** Each field has the day's sum, in the unit that the phone gives. */
const NUTRIENTS: Readonly<Record<string, ReadableQuantity>> = {
  Protein: 'HKQuantityTypeIdentifierDietaryProtein',
  Carbohydrates: 'HKQuantityTypeIdentifierDietaryCarbohydrates',
  Potassium: 'HKQuantityTypeIdentifierDietaryPotassium',
  Magnesium: 'HKQuantityTypeIdentifierDietaryMagnesium',
  Calcium: 'HKQuantityTypeIdentifierDietaryCalcium',
  'Dietary Energy': 'HKQuantityTypeIdentifierDietaryEnergyConsumed',
  'Dietary Sugar': 'HKQuantityTypeIdentifierDietarySugar',
  Fiber: 'HKQuantityTypeIdentifierDietaryFiber',
  Caffeine: 'HKQuantityTypeIdentifierDietaryCaffeine',
  Water: 'HKQuantityTypeIdentifierDietaryWater',
  'Total Fat': 'HKQuantityTypeIdentifierDietaryFatTotal',
  'Saturated Fat': 'HKQuantityTypeIdentifierDietaryFatSaturated',
  'Monounsaturated Fat': 'HKQuantityTypeIdentifierDietaryFatMonounsaturated',
  'Polyunsaturated Fat': 'HKQuantityTypeIdentifierDietaryFatPolyunsaturated',
  'Dietary Cholesterol': 'HKQuantityTypeIdentifierDietaryCholesterol',
  'Vitamin A': 'HKQuantityTypeIdentifierDietaryVitaminA',
  'Vitamin B6': 'HKQuantityTypeIdentifierDietaryVitaminB6',
  'Vitamin B12': 'HKQuantityTypeIdentifierDietaryVitaminB12',
  'Vitamin C': 'HKQuantityTypeIdentifierDietaryVitaminC',
  'Vitamin D': 'HKQuantityTypeIdentifierDietaryVitaminD',
  'Vitamin E': 'HKQuantityTypeIdentifierDietaryVitaminE',
  'Vitamin K': 'HKQuantityTypeIdentifierDietaryVitaminK',
  Biotin: 'HKQuantityTypeIdentifierDietaryBiotin',
  'Pantothenic Acid': 'HKQuantityTypeIdentifierDietaryPantothenicAcid',
  Thiamin: 'HKQuantityTypeIdentifierDietaryThiamin',
  Riboflavin: 'HKQuantityTypeIdentifierDietaryRiboflavin',
  Niacin: 'HKQuantityTypeIdentifierDietaryNiacin',
  Folate: 'HKQuantityTypeIdentifierDietaryFolate',
  Iron: 'HKQuantityTypeIdentifierDietaryIron',
  Iodine: 'HKQuantityTypeIdentifierDietaryIodine',
  Phosphorus: 'HKQuantityTypeIdentifierDietaryPhosphorus',
  Sodium: 'HKQuantityTypeIdentifierDietarySodium',
  Chromium: 'HKQuantityTypeIdentifierDietaryChromium',
}

export const nutritionSync = summarySync(async (day) => {
  const totals: Record<string, EventValue> = {}
  for (const [field, type] of Object.entries(NUTRIENTS)) {
    // Without samples the sum is 0: a new entry stores that, but for a day already stored
    // `summarySync` drops it, so an earlier total stays. Going through `day.quantity` matters as
    // well, since a sample found there clears `isEmpty`; otherwise a stored day would be left as
    // it is.
    totals[field] = (await day.quantity(type)).reduce((sum, { quantity }) => sum + quantity, 0)
  }
  return totals
})
