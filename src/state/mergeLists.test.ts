/*
 * Merges short lists written as texts and compares the result with the expected items, their order
 * included.
 */
import { mergeLists } from './mergeLists'

/** '1:a' is the item 1, which says "a". */
const items = (text: string) => text.split(' ').filter(Boolean)
const keyOf = (item: string) => item.split(':')[0]

// The columns are the name, `before`, `own`, `others` and the merged list. In the first row 3:c
// follows 1:a in `others`, so it goes in at place 1, ahead of the own 2:b.
test.each([
  ['each adds something', '1:a', '1:a 2:b', '1:a 3:c', '1:a 3:c 2:b'],
  ['each removes something', '1:a 2:b 3:c', '2:b 3:c', '1:a 2:b', '2:b'],
  ['each changes something', '1:a 2:b', '1:x 2:b', '1:a 2:y', '1:x 2:y'],
  ['both change the same', '1:a 2:b', '1:x 2:b', '1:y 2:b', '1:x 2:b'],
  ['one changes what the other removes', '1:a 2:b', '1:a', '1:a 2:y', '1:a 2:y'],
  ['others add something between the rest', '1:a 2:b', '1:a 2:b 4:d', '1:a 3:c 2:b', '1:a 3:c 2:b 4:d'],
  ['only others change its order', '1:a 2:b', '1:a 2:b', '2:b 1:a', '2:b 1:a'],
])('a list holds the changes of both when %s', (_, before, own, others, merged) => {
  const lists = { before: items(before), own: items(own), others: items(others) }
  expect(mergeLists(lists, keyOf)).toEqual(items(merged))
})
