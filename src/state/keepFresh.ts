import { isSameDay } from 'date-fns'

import { lifecycle } from '@/platform/lifecycle'

/** Milliseconds. Whoever looks away for less finds everything as it was. */
const A_WHILE = 300_000
const MINUTE = 60_000

/** When somebody has last looked. */
export interface Look {
  time: number
}

/**
 * Calls `ask` when what the server has said of now may be old: somebody looks at it again after a while, or a new day
 * begins on a tablet that is always on. While the app is away nothing is asked. Ends when the returned function is called;
 * whoever goes on later hands in the same `look`.
 */
export function keepFresh(ask: () => void, look: Look = { time: Date.now() }) {
  const check = () => {
    if (lifecycle.state !== 'active') return
    const [before, now] = [look.time, Date.now()]
    look.time = now
    if (now - before >= A_WHILE || !isSameDay(now, before)) ask()
  }
  const stop = lifecycle.onStateChange(check)
  const clock = setInterval(check, MINUTE)
  check()
  return () => {
    stop()
    clearInterval(clock)
  }
}
