import { kelvoraAPI } from './connection'
import { PATIENCE } from './inTime'

/** Phones and browsers ask a server some five things at a time, and keep the rest back. So many of them can be others. */
const PLACES = 2

let underWay = 0
let isLooking = false
const waiting = new Set<() => void>()

/** One after the other: each is under way before the next one is looked at. */
function look() {
  if (isLooking || waiting.size === 0) return
  isLooking = true
  setTimeout(() => {
    isLooking = false
    const [next] = waiting
    if (!next || underWay >= PLACES) return
    waiting.delete(next)
    next()
    look()
  })
}

/** Everything that is asked of the site is counted here, until it has been answered. What may never be holds nobody up. */
export async function count<Answer>(answer: Promise<Answer>): Promise<Answer> {
  let isCounted = true
  const end = () => {
    if (isCounted) underWay -= 1
    isCounted = false
    look()
  }
  underWay += 1
  const timer = setTimeout(end, PATIENCE)
  try {
    return await answer
  } finally {
    clearTimeout(timer)
    end()
  }
}

/** Asks for what nobody waits for, such as a picture: it leaves behind what people do wait for. */
export async function askBehind<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
  const turn = new Promise<void>((resolve) => void waiting.add(resolve))
  look()
  await kelvoraAPI.forOwner(turn)
  return ask()
}

/** Nothing that has been asked will be answered: for tests in which the app ends and starts again. */
export function forgetQuestions() {
  underWay = 0
  isLooking = false
  waiting.clear()
}
