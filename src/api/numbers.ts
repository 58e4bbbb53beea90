import { isRecord, readNumber } from './shapes'

/** The members of the server's records that hold a number, or a list of some. */
const NUMBERS = new Set([
  'applicationId',
  'athleteCount',
  'athleteIds',
  'athletes',
  'avatarId',
  'documentId',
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
const NAMED_BY_PEOPLE = new Set(['properties', 'rows', 'translations', 'values'])

const toNumber = (value: unknown) => (typeof value === 'string' ? (readNumber(value) ?? value) : value)

/**
 * Some servers write ids and other numbers as texts. This makes numbers of them, wherever they stand in an answer that has
 * just been decoded, or in what the device has kept of one: changed in place, as nobody else has it yet.
 */
export function withNumbers<Answer>(answer: Answer): Answer {
  if (Array.isArray(answer)) answer.forEach(withNumbers)
  else if (isRecord(answer)) {
    for (const [name, value] of Object.entries(answer)) {
      if (NUMBERS.has(name))
        Object.assign(answer, { [name]: Array.isArray(value) ? value.map(toNumber) : toNumber(value) })
      if (!NAMED_BY_PEOPLE.has(name)) withNumbers(value)
    }
  }
  return answer
}
