/*
 * Animations and announcements outlast a test. Left alone, they would run into the next file's tests, without the modules
 * that they need, and keep Jest's worker from ending.
 */
// A test may put others in their place.
const { clearTimeout: end, setInterval: repeat, setTimeout: start } = globalThis
const timers = new Set<NodeJS.Timeout>()

function noteTimer(timer: NodeJS.Timeout) {
  timers.add(timer)
  return timer
}

globalThis.setTimeout = Object.assign((...args: Parameters<typeof start>) => noteTimer(start(...args)), start)
globalThis.setInterval = Object.assign((...args: Parameters<typeof repeat>) => noteTimer(repeat(...args)), repeat)

afterAll(() => timers.forEach((timer) => end(timer)))
