/*
 * Fills the past 120 days with entries for the athletes among the given people. For each athlete
 * it goes from the oldest day to yesterday and asks the diaries in turn, and makeEntry turns what
 * they return into a record with the next id. One Chance per athlete runs through all of those
 * days, so each value depends on the draws before it. The same people, forms and date therefore
 * lead to the same diary values.
 */
import type { EventJSONValue } from '../../src/api/records.ts'
import { Chance } from './chance.ts'
import type { Form } from './formBuilder.ts'
import { makeEntry, type NewEntry, timeText } from './entryBuilder.ts'
import type { Person } from './people.ts'

/** Days back from today for which there are entries. */
const DAYS = 120
/**
 * Ids go up by one for each entry kept, so they have no gaps, but one more entry for an early
 * athlete moves the ids of all that follow.
 */
const FIRST_ENTRY_ID = 20_001

/**
 * The user ids are missing because makeEntries adds them, the athlete's own in both places.
 */
type DayEntry = Omit<NewEntry, 'userId' | 'enteredBy'>
type Diary = (chance: Chance, at: (hour: number, minute?: number) => Date, dayNumber: number) => DayEntry | undefined

/**
 * Body Weight is drawn anew for each entry, from 60.0 to 80.0.
 */
const wellness: Diary = (chance, at) => {
  if (!chance.happens(0.85)) return undefined
  const quality = chance.between(4, 10)
  const fatigue = chance.between(0, 3)
  const soreness = chance.between(0, 3)
  const stress = chance.between(0, 2)
  const isIll = chance.happens(0.04)
  // Ranges from 9, with the worst answers and an illness, to 25. From 18 on, Readiness is 'Ready'.
  const score = quality / 2 + (5 - fatigue) + (5 - soreness) + (5 - stress) + (isIll ? 0 : 5)
  return {
    formId: 101,
    start: at(7, 15 * chance.between(0, 3)),
    minutes: 15,
    rows: [
      {
        'Sleep Duration': String(chance.between(24, 36) * 900_000),
        'Sleep Quality': String(quality),
        Fatigue: ['Very fresh', 'Fresh', 'Normal', 'Tired'][fatigue] ?? null,
        'Muscle Soreness': ['None', 'Slight', 'Moderate', 'Strong'][soreness] ?? null,
        'Sore Areas':
          soreness > 1 ? `#!MULTI_ROW!#${chance.pick(['Left Shoulder', 'Right Knee', 'Lower Back'])}` : null,
        Stress: ['Relaxed', 'Calm', 'Normal'][stress] ?? null,
        'Feeling Ill?': isIll ? 'Yes' : 'No',
        Symptoms: isIll ? 'Sore throat|Cough' : null,
        'Resting Heart Rate (bpm)': String(chance.between(42, 62)),
        'Body Weight (kg)': (60 + chance.between(0, 200) / 10).toFixed(1),
        Comments: chance.happens(0.1) ? 'Slept in a hotel.' : null,
        'Wellness Score': score.toFixed(1),
        Readiness: score >= 18 ? 'Ready' : 'Take care',
      },
    ],
  }
}

const training: Diary = (chance, at, dayNumber) => {
  // Day 7, 14 and so on are free and use no draw, because the second test is then not reached.
  if (dayNumber % 7 === 0 || !chance.happens(0.8)) return undefined
  const type = chance.pick(['Pool', 'Track', 'Recovery'])
  const minutes = chance.between(4, 10) * 15
  const effort = type === 'Recovery' ? chance.between(1, 3) : chance.between(4, 9)
  // The replacements in 'Coach Arrived At' fit just these two hours, one before and one after
  // noon.
  const start = at(chance.pick([9, 16]))
  return {
    formId: 102,
    start,
    minutes,
    rows: [
      {
        'Session Type': type,
        Focus: { Pool: 'Technique', Track: 'Intervals', Recovery: 'Mobility' }[type] ?? null,
        'Coach Arrived At': `${timeText(start).replace(/^0/, '')} AM`.replace(/^16(.*)AM/, '4$1PM'),
        Minutes: String(minutes),
        'Session RPE (1-10)': String(effort),
        'Training Load': `${minutes * effort}.0`,
      },
    ],
  }
}

const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0)

const strength: Diary = (chance, at, dayNumber) => {
  // The remainder 2 gives one strength session a week, on days 2, 9, 16 and so on up to 114.
  if (dayNumber % 7 !== 2) return undefined
  const exercises = ['Back squat', 'Bench press', 'Pull-up'].map((name) => {
    const sets = chance.between(3, 5)
    const reps = chance.between(3, 10)
    // Without an added weight, the volume of pull-ups is 0: 4 sets of 8 at 100 are 3200, the same
    // at 0 nothing.
    const weight = name === 'Pull-up' ? 0 : chance.between(8, 24) * 5
    return { name, sets, reps, weight, volume: sets * reps * weight }
  })
  const weights = exercises.map((exercise) => exercise.weight)
  // Split so that the totals of the session can join the first row, while the remaining exercises
  // get rows of their own.
  const [first, ...others] = exercises.map((exercise) => ({
    Exercise: exercise.name,
    Sets: String(exercise.sets),
    Reps: String(exercise.reps),
    'Weight (kg)': `${exercise.weight}.0`,
    Volume: `${exercise.volume}.0`,
  }))
  return {
    formId: 103,
    start: at(14),
    minutes: 75,
    rows: [
      {
        ...first,
        'Total Volume': `${sum(exercises.map((exercise) => exercise.volume))}.0`,
        'Average Weight': (sum(weights) / weights.length).toFixed(1),
        'Heaviest Weight': `${Math.max(...weights)}.0`,
        'Lightest Weight': `${Math.min(...weights)}.0`,
        'Warm-up Exercise': 'Rowing machine',
        'Warm-up Time': '600000',
      },
      ...others,
    ],
  }
}

/**
 * The order counts, as all three draw from the same Chance, one after the other.
 */
const diaries: Diary[] = [wellness, training, strength]

/** What the athletes entered in the months up to yesterday: today is left for whoever tries the app. */
export const makeEntries = (people: readonly Person[], forms: readonly Form[], today: Date): EventJSONValue[] => {
  // Entries for forms that are not in use are dropped later, after their diary has run. Their
  // draws are still taken, so leaving out a form does not change the values in the others.
  const formIds = new Set(forms.map(({ schema }) => schema.id))
  const entries: EventJSONValue[] = []
  for (const { user, role } of people) {
    if (role !== 'athlete') continue
    // Seeded with the user's id, so adding or removing other people leaves this athlete's values
    // as they are.
    const chance = new Chance(user.id)
    for (let daysBack = DAYS; daysBack > 0; daysBack--) {
      // Date accepts days below 1 and goes back into earlier months: 10 days before 5 March asks
      // for day -5, which is 23 February in a year without a leap day.
      const at = (hour: number, minute = 0) =>
        new Date(today.getFullYear(), today.getMonth(), today.getDate() - daysBack, hour, minute)
      for (const diary of diaries) {
        const entry = diary(chance, at, daysBack)
        if (entry && formIds.has(entry.formId))
          entries.push(makeEntry(FIRST_ENTRY_ID + entries.length, { ...entry, userId: user.id, enteredBy: user.id }))
      }
    }
  }
  return entries
}
