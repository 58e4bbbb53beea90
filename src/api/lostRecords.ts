import { NAMED_BY_PEOPLE } from './numbers'
import { isRecord } from './shapes'

const isOneRecord = (value: unknown) => isRecord(value) && !Array.isArray(value)

/** Apart from what is lost. The places of texts, and of rows, mean something. */
const isOfRecords = (values: readonly unknown[]) => values.every((value) => value === null || isOneRecord(value))

/** Some lists of records come as a record with their numbers, or their ids, for names. */
function isNumberedList(record: object) {
  const values = Object.values(record)
  return Object.keys(record).every((name) => /^\d+$/.test(name)) && values.some(isOneRecord) && isOfRecords(values)
}

/**
 * Where a server has lost a record, null stands in its lists. One of them would take away the whole screen that shows the
 * list, or the sum, so it's left out of an answer that has just been decoded: changed in place, as nobody else has it yet.
 */
export function withoutLostRecords<Answer>(answer: Answer): Answer {
  if (Array.isArray(answer)) {
    const present = answer.filter((item) => item !== null)
    if (present.length < answer.length && isOfRecords(answer)) {
      answer.length = 0
      for (const record of present) answer.push(record)
    }
    answer.forEach(withoutLostRecords)
  } else if (isRecord(answer)) {
    const isList = isNumberedList(answer)
    for (const [name, value] of Object.entries(answer)) {
      if (value === null && isList) Reflect.deleteProperty(answer, name)
      else if (!NAMED_BY_PEOPLE.has(name)) withoutLostRecords(value)
    }
  }
  return answer
}

/**
 * The records of an answer that has them as a list or by their ids. Where the server has lost all of them, only their reader
 * knows that the ids stood for records.
 */
export const presentRecords = <Item extends object>(
  records: readonly (Item | null)[] | Readonly<Record<string, Item | null>> | null | undefined,
) => Object.values(records ?? {}).filter((record) => record !== null)
