import { Platform } from 'react-native'
import { createMMKV } from 'react-native-mmkv'

const LOST = 'lost'
const LONGEST_FAILURE = 10 * 60_000

/** By entry, since when the system's keystore has failed at it. */
const notes = () => createMMKV({ id: 'keystoreFailures' })

/**
 * Some Android phones never read an entry again, as after an update of the system: nobody would get in any more. An
 * iPhone only reads nothing between a restart and the first unlocking, however long that takes.
 */
export const keystoreFailures = {
  isLost: (entry: string) => notes().getString(entry) === LOST,

  /** Tells whether the entry has failed for so long that it is lost. */
  add(entry: string) {
    const since = notes().getString(entry) ?? String(Date.now())
    const isLost = Platform.OS === 'android' && Date.now() - Number(since) >= LONGEST_FAILURE
    notes().set(entry, isLost ? LOST : since)
    return isLost
  },

  end(entry: string) {
    if (notes().getString(entry)) notes().remove(entry)
  },
}
