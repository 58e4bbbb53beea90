import { Platform } from 'react-native'
import { createMMKV } from 'react-native-mmkv'

const LOST = 'lost'
const LONGEST_FAILURE = 10 * 60_000
/** Two failures that lie further apart have nothing to do with each other. */
const LONGEST_PAUSE = 60 * 60_000

/** By entry, when the system's keystore has begun to fail at it, and when it has failed last. */
const notes = () => createMMKV({ id: 'keystoreFailures' })

/**
 * Some Android phones never read an entry again, as after an update of the system: nobody would get in any more. An
 * iPhone only reads nothing between a restart and the first unlocking, however long that takes.
 */
export const keystoreFailures = {
  isLost: (entry: string) => notes().getString(entry) === LOST,

  /** Tells whether the entry has failed for so long that it seems lost. */
  add(entry: string) {
    const note = notes().getString(entry)
    if (note === LOST) return true
    const now = Date.now()
    const [first = now, last = now] = note?.split('/').map(Number) ?? []
    const since = now - last > LONGEST_PAUSE ? now : first
    const isLost = Platform.OS === 'android' && now - since >= LONGEST_FAILURE
    notes().set(entry, isLost ? LOST : `${since}/${now}`)
    return isLost
  },

  end(entry: string) {
    if (notes().getString(entry)) notes().remove(entry)
  },
}
