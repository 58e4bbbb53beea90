import { navigationRef, unsavedWork } from '@/navigation'
import { device } from '@/platform/device'
import { lifecycle } from '@/platform/lifecycle'

/** Where nobody is in the middle of anything. */
const RESTING_PLACES = new Set(['Tabs', 'Login', 'LastLogin'])
/** Milliseconds. A link that brings somebody back to the app leads somewhere else first. */
const LINK_TIME = 1000

/**
 * The time zone as the calendar and as the formats of dates know it, since a calendar that the system has made before may
 * be kept, and the languages.
 */
const readRegion = () =>
  [device.timeZone, new Intl.DateTimeFormat().resolvedOptions().timeZone, ...device.locales].join()

/**
 * The phones' script engine keeps the time zone that it started in: after a flight, "today" and every time of day would
 * be the old place's. What is on the screen keeps the phone's language. So the script starts anew then, as soon as nobody
 * loses anything by it. Browsers follow by themselves.
 */
export function followRegion() {
  if (device.platform === 'web') return undefined
  const regionOfScript = readRegion()
  let timer: ReturnType<typeof setTimeout> | undefined

  const restartIfMoved = () => {
    const screen = navigationRef.getRootState()?.routes.at(-1)?.name ?? ''
    if (!RESTING_PLACES.has(screen) || unsavedWork.exists || readRegion() === regionOfScript) return
    stop()
    lifecycle.restart()
  }
  const restartSoon = () => {
    clearTimeout(timer)
    timer = setTimeout(restartIfMoved, LINK_TIME)
  }
  const stopListening = [
    lifecycle.onStateChange((state) => state === 'active' && restartSoon()),
    navigationRef.addListener('state', restartSoon),
  ]
  const stop = () => {
    clearTimeout(timer)
    for (const stopOne of stopListening) stopOne()
  }
  return stop
}
