import * as SecureStore from 'expo-secure-store'

import { crypto } from '../crypto'

import { keystoreFailures } from './keystoreFailures'

/** The file of an encrypted store, and what opens it. */
interface Lock {
  id: string
  encryptionKey: string
}

const ENTRY = 'storeKey'

/** 24 random bytes are 32 characters of base64, the longest key that the store takes. */
const newKey = () => btoa(String.fromCharCode(...crypto.randomBytes(24)))

/**
 * The lock is readable while the device is locked, since the system wakes the app for messages then, and moves to a new
 * phone together with the store. There are two of each: Android deletes an entry that it fails to decipher once.
 */
const placesOf = (service: string) =>
  [service, `${service}-copy`].map((keychainService) => ({
    keychainService,
    keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK,
  }))

type Place = ReturnType<typeof placesOf>[number]

const write = (text: string, places: readonly Place[]) => {
  for (const place of places) SecureStore.setItem(ENTRY, text, place)
}

/**
 * While its keystore fails, Android takes each entry for one that has lost its key, and deletes it. Throws then, before
 * the copy is asked for and goes the same way.
 */
function checkKeystore(service: string) {
  const probe = { keychainService: `${service}-probe`, keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK }
  if (!SecureStore.getItem(ENTRY, probe)) SecureStore.setItem(ENTRY, 'works', probe)
}

function restore(text: string, places: readonly Place[]) {
  try {
    write(text, places)
  } catch {
    // The lock that was found opens its store all the same. The next opening tries again.
  }
}

/** Gives nothing only when the device is sure to have none. */
function readLock(service: string): Lock | undefined {
  const failures: unknown[] = []
  const empty: Place[] = []
  for (const place of placesOf(service)) {
    try {
      const text = SecureStore.getItem(ENTRY, place)
      if (text) {
        restore(text, empty)
        return JSON.parse(text)
      }
    } catch (error) {
      failures.push(error)
      continue
    }
    checkKeystore(service)
    empty.push(place)
  }
  if (failures.length > 0) throw failures[0]
  return undefined
}

/** Where a store goes on while the keystore gives the lock of its file no more. */
const nextOf = (service: string) => `${service}-next`

/** Those in use, by service. What is open under one name stays in one file for as long as the script runs. */
const locks = new Map<string, Lock>()

function findLock(name: string, service: string): Lock {
  const isLost = keystoreFailures.isLost(service)
  let known: Lock | undefined
  try {
    known = readLock(service)
  } catch (error) {
    if (!keystoreFailures.add(service)) throw error
    return lockOf(name, nextOf(service))
  }
  if (isLost) return known ?? lockOf(name, nextOf(service))
  keystoreFailures.end(service)
  if (known) return known
  const lock = { id: `${name}_${Date.now()}`, encryptionKey: newKey() }
  write(JSON.stringify(lock), placesOf(service))
  return lock
}

/**
 * A lock belongs to one file. Where it is lost, as some backups bring a store back without it, the store goes on in a new
 * file, and the old one stays as it is. Throws when the keystore fails for a moment.
 */
export function lockOf(name: string, service: string): Lock {
  const lock = locks.get(service) ?? findLock(name, service)
  locks.set(service, lock)
  return lock
}

const searched = new Set<string>()

/**
 * Where a store has gone on whose own lock seemed lost, and can be read again. Tells it once: whoever has opened the store
 * by then holds its records, and would write them over what is joined to them later.
 */
export function findDetour(service: string) {
  if (searched.has(service)) return undefined
  searched.add(service)
  const next = nextOf(service)
  const isBack = keystoreFailures.isLost(service) && locks.get(service) !== locks.get(next)
  return isBack ? { service: next, end: () => keystoreFailures.end(service) } : undefined
}
