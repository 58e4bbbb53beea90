import { isRecord } from '@/api'

import type { UnfinishedAccount, UnfinishedForm, UnfinishedKey } from './records'
import type { SecureStorage } from './SecureStorage'

export const isUnfinishedKey = (key: string): key is UnfinishedKey => /^unfinished\/\d+$/.test(key)

/** When the form was opened. */
export const beginningOf = (key: UnfinishedKey) => Number(key.split('/')[1])

/** Another version of the app may have written it. */
const isReadable = (left: UnfinishedForm | UnfinishedAccount | undefined) =>
  isRecord(left) &&
  isRecord(left.params) &&
  ('changes' in left ? isRecord(left.changes) : isRecord(left.before) && isRecord(left.held))

/** What somebody had to leave, in the order in which it was begun. Without a form where it can't be read. */
export const findUnfinishedForms = (storage: SecureStorage) =>
  storage
    .keys()
    .filter(isUnfinishedKey)
    .toSorted()
    .map((key) => {
      const form = storage.get(key)
      return { key, form: isReadable(form) ? form : undefined }
    })
