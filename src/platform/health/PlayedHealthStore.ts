/*
 * Fills a scripted health store with made-up samples for the last 100 days, today included. Each
 * PlayedDay derives its numbers from the count of its day alone, without chance, so a reload gives
 * the same history. The store's constructor lines the days up from the oldest to today, drops what
 * hasn't ended yet and sorts the rest into workouts, categories and quantities.
 */
import type { CategorySample, HealthRecord, QuantitySample, QuantityTypeIdentifier, Workout } from './contract'
import { ScriptedHealthStore } from './ScriptedHealthStore'

/** Days back from today. */
const HISTORY = 100
const MINUTE = 60_000

const sourceRevision = { source: { bundleIdentifier: 'com.example.watch', name: 'Sample watch' } }

/** A runner's day. Every day has numbers of its own, and the same ones each time that it is played. */
class PlayedDay {
  private readonly midnight: Date
  private readonly date: string
  private readonly dayNumber: number

  constructor(daysAgo: number) {
    const today = new Date()
    this.midnight = new Date(today.getFullYear(), today.getMonth(), today.getDate() - daysAgo)
    // Rounding evens out the time zone: in Vienna midnight comes one or two hours before that of
    // UTC, and both give the same whole number.
    this.dayNumber = Math.round(this.midnight.getTime() / (24 * 60 * MINUTE))
    this.date = String(this.dayNumber)
  }

  /** A whole number from `from` on, below `from + range`. */
  private vary(from: number, range: number) {
    // Day 20000 with vary(5, 9): 158,380,000 % 9 is 7, so the result is 12. The same arguments
    // give the same number all day long.
    return from + ((this.dayNumber * 7919) % range)
  }

  private record(name: string, hour: number, minutes = 0): HealthRecord {
    const startDate = new Date(this.midnight)
    // Minutes beyond 59 run over into hours, so 17.5 becomes minute 1050, which is 17:30 local
    // time.
    startDate.setMinutes(hour * 60)
    const endDate = new Date(startDate.getTime() + minutes * MINUTE)
    // The name has to be unique within a day, as only the day's number is added to it. For
    // measurements it is made of unit and hour, so two types that share a unit need different
    // hours.
    return { endDate, sourceRevision, startDate, uuid: `${name}-${this.date}` }
  }

  private readonly category = (name: string, hour: number, minutes: number, value: number): CategorySample => ({
    ...this.record(name, hour, minutes),
    value,
  })

  /**
   * An arrow function, because quantities() takes it off the object and calls it without "this".
   */
  private readonly measured = (hour: number, quantity: number, unit: string): QuantitySample => ({
    ...this.record(`${unit}-${hour}`, hour),
    quantity,
    unit,
  })

  /** Every other day. */
  workouts(): Workout[] {
    // Odd days have no run. Day 20000 has one of 12 km, which takes 72 minutes, from 17:30 to
    // 18:42, and burns 768 kcal.
    if (this.dayNumber % 2) return []
    const distance = this.vary(5, 9)
    return [
      {
        ...this.record('run', 17.5, distance * 6),
        device: { hardwareVersion: 'Watch1,1' },
        metadata: { HKAverageMETs: { quantity: 9.4, unit: 'kcal/hr·kg' }, HKIndoorWorkout: false },
        totalDistance: { quantity: distance, unit: 'km' },
        totalEnergyBurned: { quantity: distance * 64, unit: 'kcal' },
        workoutActivityType: 37,
      },
    ]
  }

  /**
   * The phases can't overlap: the first ends by 3:44 at the latest, the second by 5:19, and the
   * third starts at 5:30.
   */
  sleep() {
    return [
      this.category('core-sleep', 0.25, this.vary(150, 60), 3),
      this.category('deep-sleep', 4, this.vary(40, 40), 4),
      this.category('dreams', 5.5, 50, 5),
    ]
  }

  mindfulness = () => (this.dayNumber % 3 ? [] : [this.category('breathing', 7, 10, 0)])
  /**
   * The first five days of every 28: days 19992 to 19996 get the values 2, 3, 4, 2 and 3.
   */
  menstruation = () => (this.dayNumber % 28 < 5 ? [this.category('flow', 8, 0, 2 + (this.dayNumber % 3))] : [])

  quantities(): [QuantityTypeIdentifier, QuantitySample[]][] {
    const { measured } = this
    // The three evening values, 140 to 174, fall within the run, which lasts at least from 17:30
    // to 18:00. Those of the night are 46 to 53.
    const heartRate = (hour: number) => measured(hour, hour > 17 ? this.vary(140, 35) : this.vary(46, 8), 'count/min')
    return [
      ['HKQuantityTypeIdentifierActiveEnergyBurned', [measured(18, this.vary(400, 500), 'kcal')]],
      ['HKQuantityTypeIdentifierBodyMass', [measured(7, this.vary(620, 12) / 10, 'kg')]],
      ['HKQuantityTypeIdentifierDietaryProtein', [8, 13, 19].map((hour) => measured(hour, this.vary(22, 20), 'g'))],
      ['HKQuantityTypeIdentifierDietaryWater', [measured(12, this.vary(1500, 1200), 'mL')]],
      ['HKQuantityTypeIdentifierHeartRate', [0.5, 4.5, 17.6, 17.8, 18].map(heartRate)],
      ['HKQuantityTypeIdentifierHeartRateVariabilitySDNN', [measured(6, this.vary(55, 40), 'ms')]],
      ['HKQuantityTypeIdentifierStepCount', [9, 15, 20].map((hour) => measured(hour, this.vary(1800, 3000), 'count'))],
    ]
  }
}

/**
 * Today's later records are left out when the store is made, and don't appear until it is made
 * again.
 */
const isOver = ({ endDate }: HealthRecord) => endDate <= new Date()

/** A browser has no health store, so this one tells the last months of a runner. */
class PlayedHealthStore extends ScriptedHealthStore {
  constructor() {
    super()
    const days = Array.from({ length: HISTORY }, (_, index) => new PlayedDay(HISTORY - 1 - index))
    this.workouts = days.flatMap((day) => day.workouts()).filter(isOver)
    this.categories.HKCategoryTypeIdentifierSleepAnalysis = days.flatMap((day) => day.sleep()).filter(isOver)
    this.categories.HKCategoryTypeIdentifierMindfulSession = days.flatMap((day) => day.mindfulness()).filter(isOver)
    this.categories.HKCategoryTypeIdentifierMenstrualFlow = days.flatMap((day) => day.menstruation()).filter(isOver)
    for (const [type, samples] of days.flatMap((day) => day.quantities())) {
      // Adds to the list of its type, since each type comes up once per day.
      this.quantities[type] = [...(this.quantities[type] ?? []), ...samples.filter(isOver)]
    }
  }
}

export const health = new PlayedHealthStore()
