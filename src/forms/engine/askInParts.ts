import { isRefusal } from '@/api'

/** So many who are refused alone, and nobody who isn't, say that it isn't about one of them. */
const REFUSED_ENOUGH = 3

/**
 * A server refuses what is asked for a whole group when one of them has left. Then it is asked for smaller and smaller parts.
 * Gives null for whoever is refused alone.
 */
export async function askInParts<Asked, Answer>(
  all: readonly Asked[],
  ask: (part: readonly Asked[]) => Promise<readonly Answer[]>,
) {
  let refusal: unknown
  let refused = 0
  let isAnswered = false
  const askFor = async (part: readonly Asked[]): Promise<readonly (Answer | null)[]> => {
    if (part.length === 0 || (!isAnswered && refused === REFUSED_ENOUGH)) return part.map(() => null)
    try {
      const answers = await ask(part)
      isAnswered = true
      return answers
    } catch (error) {
      if (!isRefusal(error)) throw error
      refusal ??= error
    }
    if (part.length === 1) {
      refused++
      return [null]
    }
    const middle = Math.ceil(part.length / 2)
    return [...(await askFor(part.slice(0, middle))), ...(await askFor(part.slice(middle)))]
  }
  return { answers: await askFor(all), isAnswered, refusal }
}

/** What the server tells of a group's athletes, without those of whom it tells nothing. Rejects when that's everybody. */
export async function askOfAthletes<Answer>(
  userIds: readonly number[],
  ask: (userIds: number[]) => Promise<readonly Answer[]>,
) {
  const { answers, isAnswered, refusal } = await askInParts(userIds, (part) => ask([...part]))
  if (!isAnswered) throw refusal
  return answers.filter((answer) => answer !== null)
}
