const LONGEST_WAIT = 15_000

/** Rejects when no answer comes: a lost one would keep the form from being saved for as long as the app runs. */
export async function inTime<Answer>(answer: Promise<Answer>, from: string): Promise<Answer> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error(`No answer from ${from}`)), LONGEST_WAIT)
  })
  try {
    return await Promise.race([answer, late])
  } finally {
    clearTimeout(timer)
  }
}
