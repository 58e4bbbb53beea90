/*
 * Animations and announcements outlast a test. Left alone, they would run into the next file's tests, without the modules
 * that they need, and keep Jest's worker from ending.
 */
// A test may put others in their place.
const { clearTimeout: end, setTimeout: start } = globalThis
const timers = new Set<NodeJS.Timeout>()

globalThis.setTimeout = Object.assign((...args: Parameters<typeof start>) => {
  const timer = start(...args)
  timers.add(timer)
  return timer
}, start)

afterAll(() => timers.forEach((timer) => end(timer)))
