import { appFailure } from './failures'

/** How long people wait for somebody else's answer, in milliseconds, before they are offered another way on. */
export const PATIENCE = 15_000

/** Rejects when no answer comes within so many milliseconds. What was asked goes on, but nobody waits for it. */
export async function inTime<Answer>(answer: Promise<Answer>, longestWait: number, from: string): Promise<Answer> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const late = new Promise<never>((_, reject) => {
    // People read of it what they read of a request that the device itself has given up.
    const failure = appFailure('NoResponse', { subType: 'RequestTimeoutException', message: `No answer from ${from}` })
    timer = setTimeout(() => reject(failure), longestWait)
  })
  try {
    return await Promise.race([answer, late])
  } finally {
    clearTimeout(timer)
  }
}
