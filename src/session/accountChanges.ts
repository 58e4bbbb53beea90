import type { UserRecord } from '@/api'
import { mergeUnnamed } from '@/state'

type Account = Readonly<Partial<UserRecord>>

/** Phone numbers or addresses. */
const mergeItems = <Item extends { type: number }>(
  before: readonly Item[] = [],
  own: readonly Item[] = [],
  others: readonly Item[] = [],
) => [...mergeUnnamed({ before, own, others }, ({ type }) => type)]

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
