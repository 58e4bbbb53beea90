import { compareStructural } from 'mobx'

interface Lists<Item> {
  /** As it was before anybody changed it. */
  before: readonly Item[]
  own: readonly Item[]
  others: readonly Item[]
}

/**
 * A list that two people have changed, each in a copy of their own. What counts is what each has added, changed or removed:
 * what one has removed stays only if the other has changed it, and where both have changed the same, the own change counts.
 * `keyOf` says which items are the same one; without it they are texts, which nobody changes.
 */
export function mergeLists<Item>(
  { before, own, others }: Lists<Item>,
  keyOf: (item: Item) => unknown = (item) => item,
): readonly Item[] {
  if (compareStructural(own, before)) return others
  const [known, there] = [before, others].map((items) => new Map(items.map((item) => [keyOf(item), item])))
  const isChanged = (item: Item) => !compareStructural(known?.get(keyOf(item)), item)
  const merged = own.flatMap((item) => (isChanged(item) ? item : (there?.get(keyOf(item)) ?? [])))
  // What others have added stands behind what it follows there, or behind what has replaced that here.
  const isNew = (item: Item) => !known?.has(keyOf(item))
  let place = 0
  for (const item of others) {
    const index = merged.findIndex((held) => keyOf(held) === keyOf(item))
    if (index >= 0) place = index + 1
    else if (isChanged(item)) merged.splice(place++, 0, item)
    else while (merged.slice(place, place + 1).some(isNew)) place++
  }
  return merged
}

/** The same for items that nothing names: a changed one is known by its kind. */
export function mergeUnnamed<Item>(
  { before, own, others }: Lists<Item>,
  kindOf: (item: Item) => unknown,
): readonly Item[] {
  const traced = (items: readonly Item[]) => trace(items, before, kindOf)
  const lists = { before: traced(before), own: traced(own), others: traced(others) }
  return mergeLists(lists, ({ key }) => key).map(({ item }) => item)
}

/** Each is the one that it was before or, changed, the one of its kind that has gone. */
function trace<Item>(items: readonly Item[], before: readonly Item[], kindOf: (item: Item) => unknown) {
  const left = new Map(before.entries())
  const take = (isMeant: (earlier: Item) => boolean) => {
    const [place] = Array.from(left).find(([, earlier]) => isMeant(earlier)) ?? []
    if (place !== undefined) left.delete(place)
    return place
  }
  const unchanged = items.map((item) => take((earlier) => compareStructural(earlier, item)))
  return items.map((item, index) => ({
    item,
    key: unchanged[index] ?? take((earlier) => kindOf(earlier) === kindOf(item)) ?? JSON.stringify(item),
  }))
}
