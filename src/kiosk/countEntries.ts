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
  return (found ?? []).map(({ value }) => value.userId)
}

/** The same of the entries that wait on this device. */
function findWaitingAthletes({ queue }: Parts, { formId, frequency }: ExpectedEntryRule) {
  const { start, end } = currentPeriod(frequency, 0)
  return queue
    .getEntriesToSync()
    .filter((entry) => entry.formId === formId && entry.created >= start && entry.created <= end)
    .flatMap(userIdsOf)
}

/** How many entries each of these athletes has made in the current day, week or month of a rule. */
export async function countEntries(parts: Parts, rule: ExpectedEntryRule, userIds: number[]) {
  const athletes = parts.offline.isOnline
    ? await askForAthletes(parts, rule, userIds)
    : findWaitingAthletes(parts, rule)
  const counts = new Map<number, number>()
  // Some servers write ids as texts.
  for (const id of athletes.map(Number)) counts.set(id, (counts.get(id) ?? 0) + 1)
  return userIds.map((id) => ({ id, completed: counts.get(id) ?? 0 }))
}
