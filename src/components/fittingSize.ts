const EAST_ASIAN = /[\u2E80-\uFFEF]/g

interface Room {
  least: number
  most: number
  width: number
  /** Of the usual one, in relation to its height: letters of normal weight are narrower than those of titles. */
  letterWidth?: number
}

/** The size at which a line fits into the room: some languages need long words, and a text that is cut off can't be read. */
export const fittingSize = (text: string, { least, most, width, letterWidth = 0.56 }: Room) => {
  // East Asian letters are as wide as they are high.
  const wide = text.match(EAST_ASIAN)?.length ?? 0
  const letterWidths = wide + letterWidth * (text.length - wide)
  return Math.max(least, Math.min(most, Math.floor(width / letterWidths)))
}
