/** A place in a figure: x grows to the viewer's right, y downwards. */
export type Point = readonly [x: number, y: number]

/** A smooth line through its points. */
export type Curve = readonly Point[]

const distance = ([x1, y1]: Point, [x2, y2]: Point) => Math.hypot(x2 - x1, y2 - y1)

/** `length` from `point` in the direction in which `to` lies from `from`. */
const towards = (point: Point, from: Point, to: Point, length: number): Point => {
  const whole = distance(from, to) || 1
  return [point[0] + ((to[0] - from[0]) / whole) * length, point[1] + ((to[1] - from[1]) / whole) * length]
}

/** The cubic Bézier curve between two neighbouring points: its two handles, and its end. */
export type Bezier = readonly [Point, Point, Point]

/**
 * The pieces of a curve between its points. In each point the curve runs in the direction from its last to its next
 * neighbour. Handles as long as a third of their piece keep it from swinging out where the points stand unevenly.
 */
export const piecesOf = (curve: Curve): Bezier[] =>
  curve.slice(1).map((end, index) => {
    const start = curve[index] ?? end
    const before = curve[index - 1] ?? start
    const after = curve[index + 2] ?? end
    const handle = distance(start, end) / 3
    return [towards(start, before, end, handle), towards(end, after, start, handle), end]
  })

const rounded = (value: number) => Math.round(value * 100) / 100
const written = ([x, y]: Point) => `${rounded(x)} ${rounded(y)}`

/** One closed line, as the `d` of an SVG path. */
export const pathOf = (start: Point, pieces: readonly Bezier[]) =>
  `M${written(start)}${pieces.map((piece) => `C${piece.map(written).join(' ')}`).join('')}Z`

const STEPS = [0.25, 0.5, 0.75, 1]

/** The places along a Bézier curve, without its start. */
export const pointsAlong = ([x0, y0]: Point, [[x1, y1], [x2, y2], [x3, y3]]: Bezier): Point[] =>
  STEPS.map((t) => {
    const [a, b, c, d] = [(1 - t) ** 3, 3 * t * (1 - t) ** 2, 3 * t ** 2 * (1 - t), t ** 3]
    return [a * x0 + b * x1 + c * x2 + d * x3, a * y0 + b * y1 + c * y2 + d * y3]
  })

/** How wide a drawn line is at its ends and in its middle. */
export interface Pen {
  ends: number
  middle: number
}

/**
 * A line as a pen draws it: the closed band around a curve. All bands turn the same way round, so that two which cross
 * leave no hole in the path that holds both.
 */
export function bandAround(curve: Curve, { ends, middle }: Pen) {
  const [first] = curve
  if (!first) return ''
  const pieces = piecesOf(curve)
  const line = [first, ...pieces.flatMap((piece, index) => pointsAlong(curve[index] ?? first, piece))]
  const last = line.length - 1
  const side = (sign: 1 | -1) =>
    line.map((point, index): Point => {
      const before = line[Math.max(0, index - 1)] ?? point
      const after = line[Math.min(last, index + 1)] ?? point
      const width = ends + (middle - ends) * Math.sin((Math.PI * index) / last)
      const [x, y] = towards([0, 0], before, after, (sign * width) / 2)
      return [point[0] - y, point[1] + x]
    })
  const [start = first, ...left] = side(1)
  const right = side(-1).toReversed()
  return `M${written(start)}L${[...left, ...right].map(written).join(' ')}Z`
}
