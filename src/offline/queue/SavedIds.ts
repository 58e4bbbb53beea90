import type { SecureStorage } from '@/storage'

/** More than anybody makes in the days in which one of them may still be looked for. */
const MOST = 1000

/**
 * The ids of the entries that this device has saved: another entry that looks the same has another one. They outlive the
 * app, which may be killed while the second of two equal entries is being sent.
 */
export class SavedIds implements Iterable<number> {
  private ids = new Set<number>()
  private account: SecureStorage | null = null

  open(account: SecureStorage | null) {
    this.account = account
    this.ids = new Set(account?.get('savedEntryIds'))
  }

  /** All that are known together: each write holds every id, and a group can have thousands. */
  add(ids: Iterable<number>) {
    const before = this.ids.size
    for (const id of ids) this.ids.add(id)
    if (this.ids.size > before) this.account?.set('savedEntryIds', [...this.ids].slice(-MOST))
  }

  [Symbol.iterator]() {
    return this.ids.values()
  }
}
