interface SliderScale {
  labels: readonly string[]
  /** What the form wants labelled. Without a wish that's the ends, and the middle on demand. */
  display: string | null | undefined
  showMiddleLabel: boolean
  /** How many characters stand side by side under the slider. */
  room: number
}

/** The places of the options whose labels stand under a slider: as many of those that the form wants as have room. */
export function labelledOptions({ labels, display, showMiddleLabel, room }: SliderScale) {
  const last = labels.length - 1
  const middle = Math.floor(last / 2)
  const isWanted = (place: number) => {
    if (labels[place] === '') return false
    if (display === 'All') return true
    if (display === 'Alternating') return place % 2 === 0
    const hasMiddle = display ? display === 'First, middle, and last options' : showMiddleLabel
    return place === 0 || place === last || (hasMiddle && place === middle)
  }
  const wanted = [...labels.keys()].filter(isWanted)

  // Labels may break between words, not within one.
  const longestWord = Math.max(...labels.flatMap((label) => label.split(/\s/)).map(({ length }) => length))
  const distance = ((longestWord + 1) / room) * last
  const fit = (places: readonly number[]) =>
    places.every((place, index) => index === 0 || place - places[index - 1]! >= distance)

  let shown = wanted
  for (let step = 2; step <= last && !fit(shown); step++) {
    shown = wanted.filter((place) => place % step === 0 || place === last)
  }
  return shown
}
