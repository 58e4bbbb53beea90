import type { ExpectedEntryRule } from '@/storage'

interface Expectation {
  formId: number
  rules: readonly ExpectedEntryRule[]
  /** How many entries each athlete has made, by form; null until somebody has counted. */
  progress: readonly { formId: number; users: readonly { id: number; completed: number }[] }[] | null
  athleteCount: number
}

/** How many of the team have made the entries that a form expects of them; nothing for a form that expects none. */
export function expectedEntriesOf({ formId, rules, progress, athleteCount }: Expectation) {
  const rule = rules.find((candidate) => candidate.formId === formId)
  if (!rule || !progress?.length || athleteCount === 0) return undefined
  const users = progress.find((candidate) => candidate.formId === formId)?.users ?? []
  const completed = users.filter((user) => user.completed >= rule.quantity).length
  return { completed, total: athleteCount }
}
