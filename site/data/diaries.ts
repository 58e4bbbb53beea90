/*
 * Makes the content of entries for one person and one day, as rows of text cells keyed by field
 * labels. Each diary decides from the day number, from chance or from both whether there is an
 * entry, and returns undefined if not. The separate make functions return an entry whenever they
 * are called. Random values are drawn from the Chance in the Day, so the order of the draws is
 * part of the result: adding, removing or moving one changes what later draws from the same Chance
 * give.
 */
import type { Chance } from './chance.ts'
import { dateCells, type NewEntry, timeText } from './entryBuilder.ts'
import type { Person } from './people.ts'

export interface Day {
  person: Person
  chance: Chance
  /** 1 was yesterday. */
  daysBack: number
  /**
   * Turns an hour, and a minute if given, into a moment on the day in question.
   */
  at: (hour: number, minute?: number) => Date
  /** What the person weighs on this day. */
  weight: number
}

/**
 * A diary leaves out whose entry it is, and sets enteredBy just where somebody other than the
 * athlete did the writing.
 */
export type DayEntry = Omit<NewEntry, 'userId' | 'enteredBy'> & { enteredBy?: number }

/** What a person enters with one form on one day, if anything. */
type Diary = (day: Day) => DayEntry | undefined

const COACH_ID = 2

/** Whole numbers in fields of real ones, durations among them, are written with a decimal. */
const real = (number: number) => `${number}.0`

const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0)

/**
 * Sleep Duration is in milliseconds: 24 to 36 quarters of an hour of 900,000 each, so 6 to 9
 * hours.
 */
const wellness: Diary = ({ chance, at, weight }) => {
  // A skipped day still uses up one draw.
  if (!chance.happens(0.85)) return undefined
  const quality = chance.between(4, 10)
  const fatigue = chance.between(0, 3)
  const soreness = chance.between(0, 3)
  const stress = chance.between(0, 2)
  const isIll = chance.happens(0.04)
  // Quality 8, fatigue 1, soreness 2 and stress 1 without illness give 4 + 4 + 3 + 4 + 5 = 20,
  // which is 'Ready'. The same day with an illness gives 15, below the limit of 18, and so 'Take
  // care'.
  const score = quality / 2 + (5 - fatigue) + (5 - soreness) + (5 - stress) + (isIll ? 0 : 5)
  return {
    formId: 101,
    start: at(7, 15 * chance.between(0, 3)),
    minutes: 15,
    rows: [
      {
        'Sleep Duration': real(chance.between(24, 36) * 900_000),
        'Sleep Quality': String(quality),
        Fatigue: ['Very fresh', 'Fresh', 'Normal', 'Tired'][fatigue] ?? null,
        'Muscle Soreness': ['None', 'Slight', 'Moderate', 'Strong'][soreness] ?? null,
        'Sore Areas':
          soreness > 1
            ? `#!MULTI_ROW!#${chance.pick(['Left Thoracic Shoulder', 'Right Upper Leg', 'Left Lumbar'])}`
            : null,
        Stress: ['Relaxed', 'Calm', 'Normal'][stress] ?? null,
        'Feeling Ill?': isIll ? 'Yes' : 'No',
        Symptoms: isIll ? 'Sore throat|Cough' : null,
        'Resting Heart Rate (bpm)': String(chance.between(42, 62)),
        'Body Weight (kg)': weight.toFixed(1),
        Comments: chance.happens(0.1) ? 'Slept in a hotel.' : null,
        'Wellness Score': score.toFixed(1),
        Readiness: score >= 18 ? 'Ready' : 'Take care',
      },
    ],
  }
}

const training: Diary = ({ chance, at, daysBack }) => {
  // Every seventh day is free. The test of the day comes first, so such a day takes no draw at
  // all.
  if (daysBack % 7 === 0 || !chance.happens(0.8)) return undefined
  const type = chance.pick(['Pool', 'Track', 'Recovery'])
  // From 60 to 150 minutes in steps of 15. The load is minutes times effort: 90 minutes at effort
  // 6 are written as '540.0'.
  const minutes = chance.between(4, 10) * 15
  const effort = type === 'Recovery' ? chance.between(1, 3) : chance.between(4, 9)
  // The text for 'Coach Arrived At' is made for these two hours only: 09:00 loses its zero and
  // becomes '9:00 AM', 16:00 is rewritten to '4:00 PM'. Another afternoon hour needs its own
  // replacement.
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
        'Training Load': real(minutes * effort),
      },
    ],
  }
}

const strength: Diary = ({ chance, at, daysBack }) => {
  // Once a week: 2, 9, 16 days back and so on.
  if (daysBack % 7 !== 2) return undefined
  const exercises = ['Back squat', 'Bench press', 'Pull-up'].map((name) => {
    const sets = chance.between(3, 5)
    const reps = chance.between(3, 10)
    // From 40 to 120 in steps of 5. Pull-ups count as 0 and take no draw, so their volume is 0 and
    // the lightest weight of the day is 0.0.
    const weight = name === 'Pull-up' ? 0 : chance.between(8, 24) * 5
    return { name, sets, reps, weight, volume: sets * reps * weight }
  })
  const weights = exercises.map((exercise) => exercise.weight)
  // The first exercise shares its row with the fields that occur once per entry, such as the
  // totals. The others become rows with the table columns alone.
  const [first, ...others] = exercises.map((exercise) => ({
    Exercise: exercise.name,
    Sets: String(exercise.sets),
    Reps: String(exercise.reps),
    'Weight (kg)': real(exercise.weight),
    Volume: real(exercise.volume),
  }))
  // The average includes the 0 of the pull-ups: 100, 70 and 0 give 56.7.
  return {
    formId: 103,
    start: at(14),
    minutes: 75,
    rows: [
      {
        ...first,
        'Total Volume': real(sum(exercises.map((exercise) => exercise.volume))),
        'Average Weight': (sum(weights) / weights.length).toFixed(1),
        'Heaviest Weight': real(Math.max(...weights)),
        'Lightest Weight': real(Math.min(...weights)),
        'Warm-up Exercise': 'Rowing machine',
        'Warm-up Time': real(600_000),
      },
      ...others,
    ],
  }
}

/**
 * Falls on days 5, 33, 61 and so on. The weight is the one given for the day, the same that
 * wellness writes, so the two forms agree.
 */
const measurement: Diary = ({ chance, at, daysBack, weight }) =>
  daysBack % 28 === 5
    ? {
        formId: 108,
        start: at(8),
        minutes: 15,
        rows: [
          {
            'Weight (kg)': weight.toFixed(1),
            'Max. Squat [kg]': real(chance.between(16, 36) * 5),
            ...dateCells('Skinfold Test On', at(12)),
            Remark: chance.pick(['After breakfast', 'Before training', 'New scales']),
          },
        ],
      }
    : undefined

/**
 * Times are in milliseconds: a reaction of 600 to 750 and a race of 52,000 to 64,000, or 52 to 64
 * seconds. City and Course repeat the columns of the chosen venue.
 */
const competition: Diary = ({ chance, at, daysBack }) =>
  daysBack % 30 === 11
    ? {
        formId: 107,
        start: at(12),
        minutes: 60,
        rows: [
          {
            ...dateCells('Competition Date', at(12)),
            Venue: '30001|Northside Aquatic Centre, Northport|',
            City: 'Northport',
            Course: '50 m',
            Event: '100 m Freestyle',
            'Reaction Time': real(chance.between(60, 75) * 10),
            'Swim or Run Time': real(chance.between(5200, 6400) * 10),
            Place: String(chance.between(1, 8)),
            'Race Video': 'races|final 2026.mp4|competition',
          },
        ],
      }
    : undefined

/**
 * The second row fills only columns of the goals table. Its progress of 100 makes the form's
 * Verdict 'Done', while the first goal, at 10 to 90, stays 'Open'.
 */
const assessment: Diary = ({ chance, at, daysBack }) =>
  daysBack % 30 === 16
    ? {
        formId: 109,
        start: at(18),
        minutes: 30,
        enteredBy: COACH_ID,
        rows: [
          {
            Attitude: chance.pick(['Good', 'Excellent']),
            Technique: chance.pick(['Fair', 'Good']),
            'Complete?': 'Yes',
            Advice: 'Keep the elbow high.',
            Goal: 'Faster starts',
            'Progress (%)': String(chance.between(1, 9) * 10),
            ...dateCells('Due On', at(12)),
          },
          { Goal: 'Eight hours of sleep', 'Progress (%)': '100' },
        ],
      }
    : undefined

/**
 * Where these share one Chance, their order decides which draws each of them gets.
 */
export const diaries: Diary[] = [wellness, training, strength, measurement, competition, assessment]

/** An injury of weeks ago, and the treatments that are linked to it. */
export const makeInjury = ({ at }: Day): DayEntry => ({
  formId: 104,
  start: at(17),
  minutes: 15,
  rows: [
    {
      Injury: '#!MULTI_ROW!#Left Anterior Ankle|AJSX|Ankle syndesmosis sprain',
      'Painful Areas': '#!MULTI_ROW!#Left Ankle~~Left Lower Leg',
      ...dateCells('Date of Injury', at(16, 30)),
      'Time of Injury': '4:30 PM',
      Activity: 'Running',
      Description: 'Stepped on a ball.',
      'Training Status': 'Modified training',
      'Coach Informed': 'Yes',
    },
  ],
})

/**
 * Written by user 3 rather than by the athlete, and dated 10:30, when the 30 minutes from 10:00
 * are over.
 */
export const makeTreatment = ({ chance, at }: Day): DayEntry => ({
  formId: 105,
  start: at(10),
  minutes: 30,
  enteredBy: 3,
  rows: [
    {
      Method: chance.pick(['Massage', 'Taping', 'Exercises']),
      'Treated For (min)': '30',
      Notes: 'Less swollen.',
      Therapist: 'Greta Lindqvist',
      ...dateCells('Written On', at(10, 30), ':00:000'),
    },
  ],
})

/**
 * Repeating 'Right' makes it three times as likely as 'Left'. Months count from 0, so draws of 3
 * and 4 for the membership give 1 May 2018.
 */
export const makeProfile = ({ person, chance, at }: Day): DayEntry => ({
  formId: 201,
  start: at(9),
  minutes: 60,
  rows: [
    {
      'Height (cm)': real(chance.between(160, 198)),
      'Dominant Hand': chance.pick(['Left', 'Right', 'Right', 'Right']),
      Nickname: person.user.firstName ?? '',
      ...dateCells('Club Member Since', new Date(2015 + chance.between(0, 9), chance.between(0, 11), 1, 12)),
    },
  ],
})

/** What another client has recorded: on the other side of the back, in words of its own, and with a code of its own. */
export const makeForeignInjury = ({ at }: Day): DayEntry => ({
  formId: 104,
  start: at(9),
  minutes: 5,
  rows: [
    {
      Injury: [
        '#!MULTI_ROW!#Right  Lumbar|LCXX|Lumbar disc injury',
        'Left Knee|KJAX|Anterior cruciate ligament rupture',
        'Left Knee|K17.2|Swimmer’s knee',
      ].join('~~'),
      ...dateCells('Date of Injury', at(8)),
      'Training Status': 'Full training',
    },
  ],
})
