import { widthInEms, wordsOf } from '../fittingSize'
import { textGrowth } from './looks'

/** How many lines a heading takes in a column. A word that is wider goes on below. */
export function countLines(heading: string, letterSize: number, width: number) {
  const room = width / letterSize
  let lines = 1
  let used = 0
  for (const word of heading.split(' ')) {
    const length = widthInEms(word)
    const withSpace = used === 0 ? length : used + widthInEms(' ') + length
    if (withSpace <= room) used = withSpace
    else {
      lines += Math.ceil(length / room) - (used === 0 ? 1 : 0)
      used = length % room
    }
  }
  return lines
}

/** Of headings, whose letters are wider than those of other texts. */
const WIDE_LETTER = 0.62

/** The size of a text in a cell: large texts are made smaller where that keeps a word whole. */
export function sizeInCell(text: string, usual: number, width: number, isHeading = false) {
  const growth = textGrowth()
  if (growth === 1) return usual
  const letterWidth = isHeading ? WIDE_LETTER : undefined
  const longest = Math.max(...wordsOf(text).map((word) => widthInEms(word, letterWidth)))
  const size = Math.floor(width / longest) / growth
  return size * growth < usual ? usual : Math.min(usual, size)
}
