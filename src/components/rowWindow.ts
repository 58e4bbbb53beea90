interface RowWindow {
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
