import type { UnfinishedKey } from './records'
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
