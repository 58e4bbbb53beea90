import { device } from '@/platform/device'

const EAST_ASIAN = /[\u2E80-\uFFEF]/g

const NORMAL_LETTER = 0.56

/** About as wide is a line, in relation to the height of its letters. */
export const widthInEms = (line: string, letterWidth = NORMAL_LETTER) => {
  // East Asian letters are as wide as they are high.
  const wide = line.match(EAST_ASIAN)?.length ?? 0
  return wide + letterWidth * (line.length - wide)
}

/** What is broken only where a line has no room for it. */
export const wordsOf = (text: string) => text.split(/[ \n]/)

/** How wide a column has to be for the longest word of a text. */
export const longestWord = (text: string, letterSize: number) =>
  Math.ceil(letterSize * Math.max(...wordsOf(text).map((word) => widthInEms(word))))

interface Room {
  least: number
  most: number
  width: number
  /** Of the usual one, in relation to its height: letters of normal weight are narrower than those of titles. */
  letterWidth?: number
  /** A text of more than one line is made smaller only as far as `least`, or until no word is broken. */
  wraps?: boolean
}

/**
 * The size at which a line fits into the room: some languages need long words, and a text that is cut off can't be read.
 * The system makes it larger for those who want large texts. For them, too, `least` is what a line that has no more room
 * shrinks to on the screen.
 */
export const fittingSize = (text: string, { least, most, width, letterWidth, wraps = false }: Room) => {
  const { fontScale } = device
  const sizeOf = (line: string) => Math.floor(width / widthInEms(line, letterWidth)) / fontScale
  const size = wraps ? Math.min(Math.max(least, sizeOf(text)), ...wordsOf(text).map(sizeOf)) : sizeOf(text)
  return Math.max(least / fontScale, Math.min(most, size))
}

/** The lines that a text may take which has `lines` at the usual size: large words need more, and fill them less well. */
export const fittingLines = (lines: number) => (device.fontScale > 1 ? Math.ceil(lines * device.fontScale) + 1 : lines)
