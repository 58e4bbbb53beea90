import { widthInEms } from '../fittingSize'

/** How wide a column has to be for the longest word of its heading. */
export const longestWord = (heading: string, letterSize: number) =>
  Math.ceil(letterSize * Math.max(...heading.split(' ').map((word) => widthInEms(word))))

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
