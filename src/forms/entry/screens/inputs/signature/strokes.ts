/** The size of a stored signature. Strokes are kept in its points, so a turned phone shows them as they were drawn. */
export const SIGNATURE = { width: 600, height: 200 }

export interface Point {
  x: number
  y: number
}

export type Stroke = readonly Point[]

const middle = (one: Point, other: Point) => ({ x: (one.x + other.x) / 2, y: (one.y + other.y) / 2 })
const write = ({ x, y }: Point) => `${x.toFixed(1)} ${y.toFixed(1)}`

/** A line through the middles between the points, which takes the corners off it. A tap makes a dot. */
export function pathOf(stroke: Stroke) {
  const [first] = stroke
  if (!first) return ''
  const curves = stroke
    .slice(1)
    .map((point, index) => `Q${write(stroke[index] ?? point)} ${write(middle(stroke[index] ?? point, point))}`)
  return [`M${write(first)}`, ...curves, `L${write(stroke.at(-1) ?? first)}`].join('')
}
