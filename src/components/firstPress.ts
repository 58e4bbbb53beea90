/** Milliseconds within which people press twice and mean once. */
export const DOUBLE_PRESS = 400

let lastPress = 0

/** For a press that moves what stands around it, as when a row goes: a second one would hit what stands there then. */
export const firstPress = (step: () => void) => () => {
  const isSecond = Date.now() - lastPress < DOUBLE_PRESS
  lastPress = Date.now()
  if (!isSecond) step()
}
