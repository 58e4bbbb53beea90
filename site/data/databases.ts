/*
 * Defines two database forms, venues and exercises, together with the records that fill them. A
 * record keeps its values under the labels of the form's fields, so labels and column keys have to
 * stay the same. The venues are written out, while the exercises are combined from short lists.
 */
import { DATABASE, field, form, section } from './formBuilder.ts'

/** One record: the text under which it is listed, and its columns. */
export interface DatabaseRow {
  displayString: string
  columns: Record<string, string>
}

export const venues = form(DATABASE, 301, 'Venues', {}, [
  section('Venue', {}, [
    field('Single Line Text', 'Venue Name'),
    field('Single Line Text', 'City'),
    field('Dropdown', 'Course', { options: ['25 m', '50 m', 'Open water'] }),
    field('Positive Number', 'Altitude (m)', { properties: { 'numeric-format': '0' } }),
  ]),
])

/**
 * The first record is listed as 'Northside Aquatic Centre, Northport', a text that the competition
 * diary in diaries.ts repeats, so the two have to change together.
 */
export const venueRecords: DatabaseRow[] = [
  ['Northside Aquatic Centre', 'Northport', '50 m', '12.0'],
  ['Harbour Baths', 'Northport', '25 m', '3.0'],
  ['Alpine Training Hall', 'Steinau', '50 m', '1560.0'],
  ['Lake Merrin', 'Merrin', 'Open water', '214.0'],
  ['Olympia Pool', 'Westhaven', '50 m', '48.0'],
].map(([name = '', city = '', course = '', altitude = '']) => ({
  displayString: `${name}, ${city}`,
  columns: { 'Venue Name': name, City: city, Course: course, 'Altitude (m)': altitude },
}))

export const exercises = form(DATABASE, 302, 'Exercise Library', {}, [
  section('Exercise', {}, [
    field('Single Line Text', 'Exercise Name'),
    field('Dropdown', 'Equipment', { options: ['Barbell', 'Dumbbell', 'Kettlebell', 'Cable', 'Band'] }),
    field('Multiple Selection', 'Muscles', { options: ['Legs', 'Back', 'Chest', 'Shoulders', 'Core'] }),
  ]),
])

/**
 * Several muscles are joined by '|', and each is spelled like an option of the Muscles field.
 */
const MOVEMENTS: [name: string, muscles: string][] = [
  ['Squat', 'Legs|Core'],
  ['Split Squat', 'Legs'],
  ['Deadlift', 'Legs|Back'],
  ['Row', 'Back'],
  ['Press', 'Shoulders'],
  ['Floor Press', 'Chest'],
  ['Lunge', 'Legs'],
  ['Swing', 'Legs|Core'],
  ['Carry', 'Core'],
  ['Rotation', 'Core'],
  ['Pullover', 'Back|Chest'],
  ['Raise', 'Shoulders'],
]

/** More than the app reads one by one when it keeps a database for work without a connection. */
export const exerciseRecords: DatabaseRow[] = ['Barbell', 'Dumbbell', 'Kettlebell', 'Cable', 'Band'].flatMap(
  (equipment) =>
    ['', 'Single-arm', 'Tempo'].flatMap((manner) =>
      MOVEMENTS.map(([movement, muscles]) => {
        // Dropping the empty manner avoids a leading space: 'Barbell Squat', but 'Tempo Barbell
        // Squat'. Five kinds of equipment, three manners and twelve movements make 180 records, no
        // two with the same name.
        const name = [manner, equipment, movement].filter(Boolean).join(' ')
        return { displayString: name, columns: { 'Exercise Name': name, Equipment: equipment, Muscles: muscles } }
      }),
    ),
)
