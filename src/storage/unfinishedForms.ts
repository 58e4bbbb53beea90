import type { SecureStorage } from './SecureStorage'

export type UnfinishedKey = `unfinished/${number}`

export const isUnfinishedKey = (key: string): key is UnfinishedKey => /^unfinished\/\d+$/.test(key)

/** Milliseconds. A form whose drawing ends the app has done so by then. */
const OPENING = 10_000

const WEEK = 7 * 24 * 60 * 60_000

/**
 * What opens the forms that somebody had to leave unfinished, the lowest first. One that was opened again a moment ago may
 * have ended the app itself, and waits for the next sign-in: nobody is to be locked out.
 */
export function findUnfinishedForms(storage: SecureStorage) {
  const now = Date.now()
  return storage
    .keys()
    .filter(isUnfinishedKey)
    .toSorted()
    .flatMap((key) => {
      const form = storage.get(key)
      if (!form || now - (form.reopened ?? 0) < OPENING) return []
      if (now - form.updated > WEEK) {
        storage.remove(key)
        return []
      }
      storage.set(key, { ...form, reopened: now })
      return [{ ...form.params, unfinishedKey: key }]
    })
}
