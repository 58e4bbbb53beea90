import type { FormOnScreen, UnfinishedKey } from './records'
import type { SecureStorage } from './SecureStorage'

export const isUnfinishedKey = (key: string): key is UnfinishedKey => /^unfinished\/\d+$/.test(key)

/** When the form was opened. */
export const beginningOf = (key: UnfinishedKey) => Number(key.split('/')[1])

/** What somebody had to leave, in the order in which it was begun. Without a form where it can't be read. */
export const findUnfinishedForms = (storage: SecureStorage) =>
  storage
    .keys()
    .filter(isUnfinishedKey)
    .toSorted()
    .map((key) => ({ key, form: storage.get(key) }))

/** The records that somebody had begun to add in the form of this key will be linked by the given one. */
export function linkFromNow(storage: SecureStorage, unfinishedKey: UnfinishedKey, form: FormOnScreen) {
  for (const { key, form: record } of findUnfinishedForms(storage)) {
    if (record?.linkedBy?.unfinishedKey !== unfinishedKey) continue
    storage.set(key, { ...record, linkedBy: { ...record.linkedBy, form } })
  }
}
