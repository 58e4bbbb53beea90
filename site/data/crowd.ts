/*
 * Makes up athletes with consecutive ids from two short lists of names.
 */
import { Sex } from '../../src/api/enumerations.ts'
import { person, type Person } from './people.ts'

const FIRST_NAMES = ['Ada', 'Bruno', 'Carla', 'Deniz', 'Elif', 'Felix', 'Gabi', 'Hana', 'Ivo', 'Jana', 'Kim', 'Lars']
const LAST_NAMES = ['Abbott', 'Bianchi', 'Costa', 'Duarte', 'Eriksen', 'Fuchs', 'Garcia', 'Hansen', 'Ito', 'Jansen']

/** So many athletes, no two of whom share a name. */
export const crowd = (count: number, firstId: number): Person[] =>
  Array.from({ length: count }, (_, index) => {
    const firstName = FIRST_NAMES[index % FIRST_NAMES.length] ?? ''
    const initial = String.fromCodePoint(65 + (index % 26))
    // Pairs from lists of 12 and 10 names repeat after 60 people, so the number at the end keeps
    // them apart: index 0 is Ada Abbott A0, index 60 is Ada Abbott I1.
    const lastName = `${LAST_NAMES[index % LAST_NAMES.length]} ${initial}${Math.floor(index / 60)}`
    return person(firstId + index, 'athlete', firstName, lastName, '2001-05-20', Sex.UNSPECIFIED)
  })
