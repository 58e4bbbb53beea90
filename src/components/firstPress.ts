/** Milliseconds within which people press twice and mean once. */
export const DOUBLE_PRESS = 400

let lastPress = 0
let lastFirstPress = 0

/** Hears of everything that is pressed. */
export const noteTimeOfPress = () => {
  lastPress = Date.now()
}

/** For so many milliseconds another press may still belong to the one at this time; for none if the clock was set back. */
function restOf(press: number) {
  const passed = Date.now() - press
  return passed < 0 ? 0 : DOUBLE_PRESS - passed
}

export const restOfPress = () => restOf(lastPress)

/** For a press that moves what stands around it, as when a row goes: a second one would hit what stands there then. */
export const firstPress = (step: () => void) => () => {
  const isSecond = restOf(lastFirstPress) > 0
  lastFirstPress = Date.now()
  if (!isSecond) step()
}
