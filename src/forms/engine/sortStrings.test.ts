import { sortStrings } from './sortStrings'

test('texts stand in the order of the language, missing ones last', () => {
  expect(['b', '', 'É', null, 'a', 'F'].toSorted(sortStrings)).toEqual(['a', 'b', 'É', 'F', '', null])
})
