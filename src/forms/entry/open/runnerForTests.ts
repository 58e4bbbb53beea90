import { UploadStore } from '@/files'
import { EntryQueue, OfflineForms, OfflineStore } from '@/offline'
import { CurrentStorage } from '@/storage'

import type { CalculationRunner } from './FieldCalculator'
import type { FormSources } from './formRequest'

type Row = Record<string, string>

/** Calculates the first row of an entry by a rule of its own, when the test says so. */
export function createRunner(rule: (row: Row) => Row) {
  const answers: (() => void)[] = []
  let isHeld = false
  const runner: CalculationRunner = {
    async runCalculations(_, { value }) {
      const given = Object.entries(value.rows['0'] ?? {}).map(([name, text]) => [name, text ?? ''])
      const row: Row = Object.fromEntries(given)
      const reply = { rows: { 0: { ...row, ...rule(row) } } }
      if (isHeld) await new Promise<void>((resolve) => answers.push(resolve))
      return { value: reply }
    },
    whenFinished: () => Promise.resolve(),
  }
  return {
    runner,
    /** From now on runs wait; the returned function lets the oldest of them answer. */
    hold() {
      isHeld = true
      return async () => {
        answers.shift()?.()
        await new Promise(setImmediate)
      }
    },
  }
}

export const sumRule = ({ First, Second }: Row) => ({ Sum: String(Number(First) + Number(Second)) })

const noStorage = new CurrentStorage()

/** Nobody is signed in, and nothing can be sent. */
export const emptySources: FormSources = {
  user: {
    user: null,
    isAthlete: true,
    isCoach: false,
    restrictionPolicies: [],
    applicationId: 0,
    getApiToken: () => null,
  },
  accounts: { currentAccount: null, learnOffset: () => Promise.resolve(undefined) },
  offline: { isOfflineMode: false },
  offlineForms: new OfflineForms(noStorage, new OfflineStore(noStorage)),
  queue: new EntryQueue(noStorage),
  uploads: new UploadStore({ account: null, getApiToken: () => null }),
  forms: { getFormById: () => Promise.resolve(null) },
}
