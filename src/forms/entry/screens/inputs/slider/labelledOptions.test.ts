/*
 * Checks which places keep their labels for each wish of a form, and how they thin out without
 * room.
 */
import { labelledOptions } from './labelledOptions'

const numbers = (count: number) => Array.from({ length: count }, (_, index) => String(index))
const feelings = [
  'Horrible',
  'Disrupted',
  'Worse than normal',
  'Normal',
  'Better than normal',
  'Very Good',
  'Outstanding',
]
const PHONE = 46

test.each<[string | null, string[], number[]]>([
  [null, numbers(7), [0, 6]],
  ['First and last options', numbers(7), [0, 6]],
  ['First, middle, and last options', feelings, [0, 3, 6]],
  ['Alternating', numbers(10), [0, 2, 4, 6, 8]],
  ['All', numbers(10), [0, 1, 2, 3, 4, 5, 6, 7, 8, 9]],
  ['All', ['Low', '', 'High'], [0, 2]],
  ['All', feelings, [0, 2, 4, 6]],
  ['All', numbers(101), [0, 10, 20, 30, 40, 50, 60, 70, 80, 90, 100]],
  ['All', ['Only'], [0]],
  ['All', [], []],
])('with "%s" options, of %p', (display, labels, places) => {
  expect(labelledOptions({ labels, display, showMiddleLabel: false, room: PHONE })).toEqual(places)
})
