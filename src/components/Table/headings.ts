import { widthInEms } from '../fittingSize'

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
