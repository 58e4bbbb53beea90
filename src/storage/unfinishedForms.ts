import type { SecureStorage } from './SecureStorage'

export type UnfinishedKey = `unfinished/${number}`

export const isUnfinishedKey = (key: string): key is UnfinishedKey => /^unfinished\/\d+$/.test(key)

/** Milliseconds. A form whose drawing ends the app has done so by then. */
export const OPENING = 10_000

const DAY = 24 * 60 * 60_000

/**
 * What opens the forms that somebody had to leave unfinished, the lowest first. One that was opened again a moment ago may
 * have ended the app itself, and waits for a later sign-in: nobody is to be locked out.
 */
export function findUnfinishedForms(storage: SecureStorage) {
  const now = Date.now()
  return storage
    .keys()
    .filter(isUnfinishedKey)
    .toSorted()
    .flatMap((key) => {
      const form = storage.get(key)
      if (!form || now < (form.pausedUntil ?? 0)) return []
      if (now - form.updated > 7 * DAY) {
        storage.remove(key)
        return []
      }
      storage.set(key, { ...form, pausedUntil: now + OPENING })
      return [{ ...form.params, unfinishedKey: key }]
    })
}

/** For one that can't be filled in now: it would be in the way at every start of the app. */
export function postponeUnfinished(storage: SecureStorage, key: UnfinishedKey) {
  const form = storage.get(key)
  if (form) storage.set(key, { ...form, pausedUntil: Date.now() + DAY })
}
