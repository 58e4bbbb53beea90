/** Milliseconds within which people press twice and mean once. */
const PAUSE = 400

let lastPress = 0

/** Once a device is forgotten, its button changes and the rows move: a second press would hit what stands there then. */
export const firstPress = (step: () => void) => () => {
  const isSecond = Date.now() - lastPress < PAUSE
  lastPress = Date.now()
  if (!isSecond) step()
}
