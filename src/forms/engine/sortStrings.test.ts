/*
 * Sorts one mixed list with the comparator and checks the whole resulting order at once.
 */
import { sortStrings } from './sortStrings'

test('texts stand in the order of the language and of their numbers, missing ones last', () => {
  const texts = ['b', '', 'Set 10', 'É', null, 'Set 9', 'a', 'F']
  expect(texts.toSorted(sortStrings)).toEqual(['a', 'b', 'É', 'F', 'Set 9', 'Set 10', '', null])
})
