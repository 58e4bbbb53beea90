import { compareStructural } from 'mobx'

import type { UserRecord } from '@/api'
import { mergeLists } from '@/state'

type Account = Readonly<Partial<UserRecord>>

/** A phone number or an address. */
interface Item {
  type: number
}

/** They have no ids: each is the one that it was before or, changed, the one of its kind that has gone. */
function trace<Traced extends Item>(items: readonly Traced[], before: readonly Traced[]) {
  const left = new Set(before.keys())
  const take = (isMeant: (earlier: Traced) => boolean) => {
    const place = Array.from(left).find((index) => isMeant(before[index]!))
    if (place !== undefined) left.delete(place)
    return place
  }
  const unchanged = items.map((item) => take((earlier) => compareStructural(earlier, item)))
  return items.map((item, index) => ({
    item,
    key: unchanged[index] ?? take(({ type }) => type === item.type) ?? JSON.stringify(item),
  }))
}

function mergeItems<Traced extends Item>(
  before: readonly Traced[] = [],
  own: readonly Traced[] = [],
  others: readonly Traced[] = [],
): Traced[] {
  const lists = {
    before: trace(before, before),
    own: trace(own, before),
    others: trace(others, before),
  }
  return mergeLists(lists, ({ key }) => key).map(({ item }) => item)
}

/**
 * What somebody has changed of an account that held `before`, to be laid over what it holds `now`. Of phone numbers and
 * addresses that is what they have added, changed and removed: the office may have added one since.
 */
export const rebaseAccountChanges = (changes: Account, before: Account, now: Account): Account => ({
  ...changes,
  ...(changes.addresses && { addresses: mergeItems(before.addresses, changes.addresses, now.addresses) }),
  ...(changes.phoneNumbers && {
    phoneNumbers: mergeItems(before.phoneNumbers, changes.phoneNumbers, now.phoneNumbers),
  }),
})
