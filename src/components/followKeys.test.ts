/*
 * Hands earlier results back as `last`, so keys are checked over successive changes to one list.
 */
import { followKeys } from './followKeys'

test('keys follow rows that are moved, edited, added and removed', () => {
  const [a, b, c] = [{ name: 'a' }, { name: 'b' }, { name: 'c' }]
  const edited = { name: 'edited' }
  const first = followKeys({ items: [], keys: [], given: 0 }, [a, b])
  const [keyA, keyB] = first.keys

  const moved = followKeys(first, [b, a])
  expect(moved.keys).toEqual([keyB, keyA])
  // `a` is gone from index 1, so `edited` takes over its key there.
  expect(followKeys(moved, [b, edited]).keys).toEqual([keyB, keyA])

  const added = followKeys(moved, [b, a, c])
  expect(new Set(added.keys).size).toBe(3)
  expect(followKeys(added, [a, c]).keys).toEqual(added.keys.slice(1))
})
