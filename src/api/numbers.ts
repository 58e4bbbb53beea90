import { isRecord, readNumber } from './shapes'

/** The members of the server's records that hold a number, or a list of some. */
const NUMBERS = new Set([
  'applicationId',
  'athleteCount',
  'athleteIds',
  'athletes',
  'avatarId',
  'documentId',
  'embeddedEventIds',
  'eventId',
  'eventIds',
  'favoriteDashboards',
  'favoriteEvents',
  'formId',
  'groupIds',
  'groupUserIds',
  'id',
  'ids',
  'ownerId',
  'restrictionPolicyIds',
  'selectedUserIds',
  'timezoneOffset',
  'totalRowCount',
  'userId',
])

/** What stands in these has names that people have given. */
export const NAMED_BY_PEOPLE = new Set(['properties', 'rows', 'translations', 'values'])

/** An id that is too long for a number would become another one. */
function toNumber(value: unknown) {
  const number = typeof value === 'string' ? readNumber(value) : null
  return Number.isSafeInteger(number) ? number : value
}

/**
 * Some servers write ids and other numbers as texts. This makes numbers of them, wherever they stand in an answer that has
 * just been decoded, or in what the device has kept of one: changed in place, as nobody else has it yet.
 */
export function withNumbers<Answer>(answer: Answer): Answer {
  if (!isRecord(answer)) return answer
  const members: Record<string, unknown> = answer
  for (const name of Object.keys(members)) {
    const value = members[name]
    if (NUMBERS.has(name)) members[name] = Array.isArray(value) ? value.map(toNumber) : toNumber(value)
    if (isRecord(value) && !NAMED_BY_PEOPLE.has(name)) withNumbers(value)
  }
  return answer
}
