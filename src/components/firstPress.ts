/** Milliseconds within which people press twice and mean once. */
export const DOUBLE_PRESS = 400

let lastPress = 0
let lastFirstPress = 0

/** Hears of everything that is pressed. */
export const noteTimeOfPress = () => {
  lastPress = Date.now()
}

/** For so many milliseconds another press may still belong to the last one. */
export const restOfPress = () => lastPress + DOUBLE_PRESS - Date.now()

/** For a press that moves what stands around it, as when a row goes: a second one would hit what stands there then. */
export const firstPress = (step: () => void) => () => {
  const isSecond = Date.now() - lastFirstPress < DOUBLE_PRESS
  lastFirstPress = Date.now()
  if (!isSecond) step()
}
