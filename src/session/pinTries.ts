import type { ProfileCredentials } from '@/storage'

export const PIN_LENGTH = 4

/** Another one could never be typed. */
export const isPin = (text: string) => text.length === PIN_LENGTH && /^\d+$/.test(text)

const TRIES = 5
const FIRST_PAUSE = 60_000
const LONGEST_PAUSE = 16 * FIRST_PAUSE

/**
 * Milliseconds until another PIN is compared: none before the fifth wrong one in a row, then a minute, and twice as long
 * after each further one. The tries are kept with the credentials, so that nobody gets new ones by restarting the app.
 */
export function pinPauseOf({ lastWrongPin = 0, wrongPins = 0 }: ProfileCredentials) {
  if (wrongPins < TRIES) return 0
  const pause = Math.min(FIRST_PAUSE * 2 ** (wrongPins - TRIES), LONGEST_PAUSE)
  // A clock that was set back makes it no longer.
  return Math.max(0, Math.min(pause, lastWrongPin + pause - Date.now()))
}

/** What is kept of a PIN that was compared. */
export const triesAfter = ({ wrongPins = 0 }: ProfileCredentials, isRight: boolean) =>
  isRight ? { wrongPins: 0 } : { lastWrongPin: Date.now(), wrongPins: wrongPins + 1 }
