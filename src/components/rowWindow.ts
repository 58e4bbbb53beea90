export interface RowWindow {
  /** The first row that is drawn. */
  start: number
  /** The first one after those. */
  end: number
}

/** The rows that stand between two distances from the first one's top. */
export function rowsBetween(heights: readonly number[], from: number, to: number): RowWindow {
  let [start, end, top] = [0, 0, 0]
  heights.forEach((height, index) => {
    if (top + height <= from) start = index + 1
    if (top < to) end = index + 1
    top += height
  })
  return { start: Math.min(start, end), end }
}

export const isSameWindow = (one: RowWindow, other: RowWindow) => one.start === other.start && one.end === other.end
export const isWithin = (one: RowWindow, other: RowWindow) => one.start >= other.start && one.end <= other.end
export const isApart = (one: RowWindow, other: RowWindow) => one.end <= other.start || one.start >= other.end

/** What of a window lies between two rows. */
export function clip(window: RowWindow, limits: RowWindow): RowWindow {
  const inside = (index: number) => Math.min(Math.max(index, limits.start), limits.end)
  return { start: inside(window.start), end: inside(window.end) }
}

/** On either side of the rows that can be seen. */
export interface Readiness {
  /** So many are drawn. */
  margin: number
  /** So many of them in one frame. */
  piece: number
  /** So many may stay, once they are there. */
  kept?: number
}

/** The next piece on the way to all that is wanted. What can be seen comes at once. */
export function nextWindow(
  drawn: RowWindow,
  seen: RowWindow,
  count: number,
  { margin, piece, kept = margin }: Readiness,
): RowWindow {
  if (isApart(drawn, seen)) return seen
  const pieceOf = (missing: number) => Math.max(0, Math.min(piece, missing))
  const start = drawn.start - pieceOf(drawn.start - (seen.start - margin))
  const end = drawn.end + pieceOf(seen.end + margin - drawn.end)
  return {
    start: Math.max(0, seen.start - kept, Math.min(seen.start, start)),
    end: Math.min(count, seen.end + kept, Math.max(seen.end, end)),
  }
}
