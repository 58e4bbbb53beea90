/*
 * Maps each health form to the sample types that are read to fill it, and derives from that one
 * map the types that code may ask the health store for. The "as const" keeps each entry as its own
 * literal string, while "satisfies" makes the compiler refuse a form without a list, a form it
 * doesn't know and an identifier that isn't a sample type. The unions at the end follow from the
 * lists, so a type added to a form can be read at once, and one taken out stops the code that
 * still reads it from compiling.
 */
import type { HealthKitForm } from '@/forms/engine'
import {
  type CategoryTypeIdentifier,
  HKWorkoutTypeIdentifier,
  type QuantityTypeIdentifier,
  type SampleTypeIdentifier,
} from '@/platform/health'

/** What the app must be allowed to read before it can fill a health form. */
export const HealthKitFormPermissions = {
  'HealthKit Activity': [
    HKWorkoutTypeIdentifier,
    'HKQuantityTypeIdentifierHeartRate',
    'HKQuantityTypeIdentifierDistanceCycling',
    'HKQuantityTypeIdentifierDistanceSwimming',
    'HKQuantityTypeIdentifierDistanceWalkingRunning',
    'HKQuantityTypeIdentifierActiveEnergyBurned',
  ],
  'HealthKit Mindfulness Summary': ['HKCategoryTypeIdentifierMindfulSession'],
  'HealthKit Menstruation Summary': [
    'HKCategoryTypeIdentifierMenstrualFlow',
    'HKCategoryTypeIdentifierCervicalMucusQuality',
    'HKCategoryTypeIdentifierIntermenstrualBleeding',
  ],
  'HealthKit Sexual Activity Summary': ['HKCategoryTypeIdentifierSexualActivity'],
  'HealthKit Sleep Activity': ['HKCategoryTypeIdentifierSleepAnalysis'],
  'HealthKit Measurements Summary': [
    'HKQuantityTypeIdentifierHeartRateVariabilitySDNN',
    'HKQuantityTypeIdentifierEnvironmentalAudioExposure',
    'HKQuantityTypeIdentifierHeight',
    'HKQuantityTypeIdentifierBodyMass',
    'HKQuantityTypeIdentifierBodyFatPercentage',
    'HKQuantityTypeIdentifierInsulinDelivery',
    'HKQuantityTypeIdentifierBloodGlucose',
    'HKQuantityTypeIdentifierVO2Max',
    'HKQuantityTypeIdentifierStepCount',
    'HKQuantityTypeIdentifierActiveEnergyBurned',
    'HKQuantityTypeIdentifierBasalEnergyBurned',
    'HKQuantityTypeIdentifierFlightsClimbed',
    'HKQuantityTypeIdentifierAppleStandTime',
  ],
  // Some of these have no field in the form.
  'HealthKit Nutrition Summary': [
    'HKQuantityTypeIdentifierDietaryBiotin',
    'HKQuantityTypeIdentifierDietaryCaffeine',
    'HKQuantityTypeIdentifierDietaryCalcium',
    'HKQuantityTypeIdentifierDietaryCarbohydrates',
    'HKQuantityTypeIdentifierDietaryChloride',
    'HKQuantityTypeIdentifierDietaryCholesterol',
    'HKQuantityTypeIdentifierDietaryCopper',
    'HKQuantityTypeIdentifierDietaryChromium',
    'HKQuantityTypeIdentifierDietaryEnergyConsumed',
    'HKQuantityTypeIdentifierDietaryFatMonounsaturated',
    'HKQuantityTypeIdentifierDietaryFatPolyunsaturated',
    'HKQuantityTypeIdentifierDietaryFatSaturated',
    'HKQuantityTypeIdentifierDietaryFatTotal',
    'HKQuantityTypeIdentifierDietaryFiber',
    'HKQuantityTypeIdentifierDietaryFolate',
    'HKQuantityTypeIdentifierDietaryIodine',
    'HKQuantityTypeIdentifierDietaryIron',
    'HKQuantityTypeIdentifierDietaryMagnesium',
    'HKQuantityTypeIdentifierDietaryManganese',
    'HKQuantityTypeIdentifierDietaryMolybdenum',
    'HKQuantityTypeIdentifierDietaryNiacin',
    'HKQuantityTypeIdentifierDietaryPantothenicAcid',
    'HKQuantityTypeIdentifierDietaryPhosphorus',
    'HKQuantityTypeIdentifierDietaryPotassium',
    'HKQuantityTypeIdentifierDietaryProtein',
    'HKQuantityTypeIdentifierDietaryRiboflavin',
    'HKQuantityTypeIdentifierDietarySelenium',
    'HKQuantityTypeIdentifierDietarySodium',
    'HKQuantityTypeIdentifierDietarySugar',
    'HKQuantityTypeIdentifierDietaryThiamin',
    'HKQuantityTypeIdentifierDietaryVitaminA',
    'HKQuantityTypeIdentifierDietaryVitaminB12',
    'HKQuantityTypeIdentifierDietaryVitaminB6',
    'HKQuantityTypeIdentifierDietaryVitaminC',
    'HKQuantityTypeIdentifierDietaryVitaminD',
    'HKQuantityTypeIdentifierDietaryVitaminE',
    'HKQuantityTypeIdentifierDietaryVitaminK',
    'HKQuantityTypeIdentifierDietaryZinc',
    'HKQuantityTypeIdentifierDietaryWater',
  ],
} as const satisfies Record<HealthKitForm, readonly SampleTypeIdentifier[]>

/** No sync asks for anything else. */
type Readable = (typeof HealthKitFormPermissions)[HealthKitForm][number]
/**
 * The identifiers of the lists that are category types, such as
 * HKCategoryTypeIdentifierMindfulSession; a quantity like HKQuantityTypeIdentifierStepCount drops
 * out of the union. It is derived rather than written down, so it can't drift from what the app
 * asks permission for.
 */
export type ReadableCategory = Extract<Readable, CategoryTypeIdentifier>
/**
 * The same for quantities. The tables of the measurements form are typed with it, so a row there
 * for a type that no list above contains is a compile error, instead of a read that quietly finds
 * nothing. A type that two forms list, such as HKQuantityTypeIdentifierActiveEnergyBurned, is in
 * the union once.
 */
export type ReadableQuantity = Extract<Readable, QuantityTypeIdentifier>
