interface KeyedItems<Item> {
  items: readonly Item[]
  keys: readonly string[]
  /** Counts the keys given so far. */
  given: number
}

/** Keys for items that have no id: an object keeps its key at any place, and one that replaces another takes over its key. */
export const followKeys = <Item>(last: KeyedItems<Item>, items: readonly Item[]): KeyedItems<Item> => {
  let { given } = last
  const keys = items.map((item, index) => {
    const place = last.items.indexOf(item)
    const isInPlaceOfAnother = place < 0 && !items.some((other) => other === last.items[index])
    return last.keys[isInPlaceOfAnother ? index : place] ?? `row-${(given += 1)}`
  })
  return { items, keys, given }
}
