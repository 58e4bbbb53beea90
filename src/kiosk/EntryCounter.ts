import { addMinutes, startOfDay, subMonths, subWeeks } from 'date-fns'

import { IEventService } from '@/api'
import { toKelvoraTime } from '@/forms/engine'
import { askServer, userIdsOf } from '@/offline'
import type { ExpectedEntryRule } from '@/storage'

import type { KioskParts } from './KioskParts'

type Parts = Pick<KioskParts, 'accounts' | 'offline' | 'queue'>

interface Period {
  start: number
  end: number
}

const FIRST_DAY: Readonly<Record<ExpectedEntryRule['frequency'], (now: Date) => Date>> = {
  day: (now) => now,
  week: (now) => subWeeks(now, 1),
  month: (now) => subMonths(now, 1),
}

function currentPeriod(frequency: ExpectedEntryRule['frequency'], offset: number | undefined): Period {
  const now = new Date()
  const inServerTime = (time: Date) => toKelvoraTime({ timestamp: time.getTime(), offset })
  // A form offers the next quarter of an hour as the time of its entry.
  return { start: inServerTime(startOfDay(FIRST_DAY[frequency](now))), end: inServerTime(addMinutes(now, 15)) }
}

/** Whom the server's entries are about, once for each entry. */
async function askForAthletes(
  { accounts, offline }: Parts,
  { formId, frequency }: ExpectedEntryRule,
  userIds: number[],
) {
  const { start, end } = currentPeriod(frequency, accounts.currentAccount?.timezoneOffset)
  const found = await askServer(offline, IEventService.getEventsForUsersOnFormInTimeRange(userIds, formId, start, end))
  return (found ?? []).map(({ value }) => Number(value.userId))
}

/** The same of the new entries that wait on this device, for the connection or for the coach: nobody makes them again. */
function findWaitingAthletes({ queue }: Parts, { formId, frequency }: ExpectedEntryRule) {
  const { start, end } = currentPeriod(frequency, 0)
  return queue.unsent
    .filter((entry) => !entry.eventId && entry.formId === formId && entry.created >= start && entry.created <= end)
    .flatMap(userIdsOf)
}

/** By the ids of athletes. */
function countEach(userIds: readonly number[]) {
  const counts = new Map<number, number>()
  for (const id of userIds) counts.set(id, (counts.get(id) ?? 0) + 1)
  return counts
}

/** What the server has said last of a form. */
interface Answer {
  accountId: number | undefined
  /** Of the period that was asked for. */
  start: number
  counts: ReadonlyMap<number, number>
}

/** Counts the entries that athletes have made in the current day, week or month of a rule. */
export class EntryCounter {
  /** By form. Without them, everybody would seem to have made no entry as soon as the connection goes. */
  private readonly answers = new Map<number, Answer>()
  private readonly parts: Parts

  constructor(parts: Parts) {
    this.parts = parts
  }

  async count(rule: ExpectedEntryRule, userIds: number[]) {
    const period = {
      accountId: this.parts.accounts.currentAccount?.id,
      start: currentPeriod(rule.frequency, 0).start,
    }
    if (!this.parts.offline.isOfflineMode) {
      const found = countEach(await askForAthletes(this.parts, rule, userIds))
      const completed = userIds.map((id) => [id, found.get(id) ?? 0] as const)
      this.answers.set(rule.formId, { ...period, counts: new Map([...this.knownOf(rule, period), ...completed]) })
    }
    const [known, waiting] = [this.knownOf(rule, period), countEach(findWaitingAthletes(this.parts, rule))]
    return userIds.map((id) => ({ id, completed: (known.get(id) ?? 0) + (waiting.get(id) ?? 0) }))
  }

  private knownOf({ formId }: ExpectedEntryRule, { accountId, start }: Omit<Answer, 'counts'>): Answer['counts'] {
    const answer = this.answers.get(formId)
    return answer?.accountId === accountId && answer?.start === start ? answer.counts : new Map()
  }
}
