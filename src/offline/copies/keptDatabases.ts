import { compareStructural } from 'mobx'

import type { OfflineDatabase } from '@/storage'

import type { FetchedDatabase } from './CopySource'

/** What doesn't change stays the same object, and isn't written to the device again. */
function change(database: OfflineDatabase, changes: Partial<OfflineDatabase>) {
  const changed = Object.assign({}, database, changes)
  return compareStructural(changed, database) ? database : changed
}

/** A database goes with the last kept form that uses it. Copies of older versions may not tell any. */
export const inUse = (databases: readonly OfflineDatabase[]) =>
  databases.filter(({ formsInUse }) => formsInUse?.length > 0)

/** The databases that are left without these forms. */
export const withoutForms = (databases: readonly OfflineDatabase[], isGone: (formId: number) => boolean) =>
  inUse(
    databases.map((database) =>
      change(database, { formsInUse: database.formsInUse.filter((formId) => !isGone(formId)) }),
    ),
  )

/** With what has been fetched for a form that uses the databases of these ids. */
export function withDatabases(
  databases: readonly OfflineDatabase[],
  { formId, ids, fetched }: { formId: number; ids: readonly number[]; fetched: readonly FetchedDatabase['copy'][] },
) {
  const added = fetched.filter(({ id }) => !databases.some((known) => known.id === id))
  return inUse(
    [...databases, ...added.map((copy) => Object.assign({ formsInUse: [] }, copy))].map((database) => {
      const formsInUse = new Set(database.formsInUse)
      if (ids.includes(database.id)) formsInUse.add(formId)
      else formsInUse.delete(formId)
      const copy = fetched.find(({ id }) => id === database.id)
      return change(database, { ...copy, formsInUse: [...formsInUse] })
    }),
  )
}
