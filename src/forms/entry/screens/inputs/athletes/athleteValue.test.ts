/*
 * Checks how athletes become options, how several of them are packed into one text and read back,
 * and how names from an entry are added to the options.
 */
import { athleteOptions, readAthletes, withOthers, writeAthletes } from './athleteValue'

const athlete = (id: number, firstName: string, lastName: string) => ({ id, firstName, lastName })

test('only the group itself is offered, and several athletes are read back as they were written', () => {
  // JSON.parse lets a text stand among the number ids. Both kinds have to match, while 5, which
  // the group doesn't list, stays out.
  const group = { id: 1, name: 'Squad', athletes: JSON.parse('[12, "34"]') }
  const options = athleteOptions(group, [
    athlete(34, 'Ben', 'Ode'),
    athlete(5, 'Cara', 'Lim'),
    athlete(12, 'Anna', 'Berg'),
  ])
  // The order is that of the athletes passed in, not that of the group's ids.
  expect(options).toEqual([
    { label: 'Ben Ode', value: '34|Ode Ben' },
    { label: 'Anna Berg', value: '12|Berg Anna' },
  ])
  const values = options.map(({ value }) => value)
  expect(writeAthletes(values)).toBe('34&sep;Ode Ben|12&sep;Berg Anna')
  expect(readAthletes(writeAthletes(values))).toEqual(values)
  expect(readAthletes('')).toEqual([])
})

test('two of the same name are told apart', () => {
  const group = { id: 1, name: 'Squad', athletes: [12, 34, 56] }
  const athletes = [
    { ...athlete(12, 'Ana', 'Silva'), username: 'ana.silva' },
    { ...athlete(34, 'Ben', 'Ode'), username: 'ben.ode' },
    { ...athlete(56, 'Ana', 'Silva'), username: 'ana.silva2' },
  ]
  // Only a shared name gets the username, and only in the label: the value, which entries hold,
  // stays the same.
  expect(athleteOptions(group, athletes)).toEqual([
    { label: 'Ana Silva (ana.silva)', value: '12|Silva Ana' },
    { label: 'Ben Ode', value: '34|Ode Ben' },
    { label: 'Ana Silva (ana.silva2)', value: '56|Silva Ana' },
  ])
})

test('whoever an entry names is in the list, in the group or not', () => {
  const ben = { label: 'Ben Ode', value: '34|Ode Ben' }
  const anna = { label: 'Berg Anna', value: '12|Berg Anna' }
  // Anna is named twice but added once, ahead of the offered. Her label is what follows the "|",
  // so the last name comes first.
  expect(withOthers([ben], [anna.value, ben.value, anna.value])).toEqual([anna, ben])
})
