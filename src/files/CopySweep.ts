import { reaction } from 'mobx'

import { findUnfinishedForms, type OfflineQueueEntry, type SecureStorage } from '@/storage'

import { forgetFile, recordedFiles, storedPairOf } from './fileRecords'
import { getFileInfo } from './fileValue'

interface Entries {
  /** Whose entries these are; null while nobody is signed in. */
  readonly account: SecureStorage | null
  readonly queue: readonly Pick<OfflineQueueEntry, 'data'>[]
}

/** Of entries, as JSON. */
type ReadTexts = () => readonly (string | null)[]

/**
 * Deletes the copies of added files, and nothing else does: those that no entry names which is open, was left unfinished or
 * waits to be sent. So whoever still needs a copy only has to name it.
 */
export class CopySweep {
  private readonly holders = new Set<ReadTexts>()
  private readonly entries: Entries

  constructor(entries: Entries) {
    this.entries = entries
  }

  /** Sweeps whenever an account opens and its entries change, until the returned function is called. */
  start() {
    return reaction(
      () => [this.entries.account, this.entries.queue],
      () => this.sweep(),
      { fireImmediately: true },
    )
  }

  /** Whatever the texts name stays until the returned function is called. */
  hold(readTexts: ReadTexts) {
    this.holders.add(readTexts)
    return () => {
      this.holders.delete(readTexts)
      this.sweep()
    }
  }

  private sweep() {
    const { account, queue } = this.entries
    const added = account ? recordedFiles(account) : []
    if (!account || added.length === 0) return
    const unfinished = findUnfinishedForms(account)
    // An entry or a form that can't be read at the moment may name any of them.
    if (account.hasUnreadable) return
    const texts = [
      ...queue.map(({ data }) => data),
      ...unfinished.map(({ form }) => JSON.stringify(form)),
      ...Array.from(this.holders, (readTexts) => readTexts()).flat(),
    ]
    // One that has arrived goes by the server's name, and shows from here until its entry is saved.
    const isNamed = (pair: string) =>
      [getFileInfo(pair).filePath, storedPairOf(account, pair)].some((name) => {
        const written = name && JSON.stringify(name).slice(1, -1)
        return written && texts.some((text) => text?.includes(written))
      })
    for (const pair of added) if (!isNamed(pair)) void forgetFile(account, pair)
  }
}
