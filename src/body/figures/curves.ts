/** A place in a figure: x grows to the viewer's right, y downwards. */
export type Point = readonly [x: number, y: number]

/** A smooth line through its points. */
export type Curve = readonly Point[]

export const isSamePoint = (one: Point | undefined, other: Point | undefined) =>
  one !== undefined && one[0] === other?.[0] && one[1] === other[1]

const distance = ([x1, y1]: Point, [x2, y2]: Point) => Math.hypot(x2 - x1, y2 - y1)

/** `length` from `point` in the direction in which `to` lies from `from`. */
const towards = (point: Point, from: Point, to: Point, length: number): Point => {
  const whole = distance(from, to) || 1
  return [point[0] + ((to[0] - from[0]) / whole) * length, point[1] + ((to[1] - from[1]) / whole) * length]
}

/** The cubic Bézier curve between two neighbouring points: its two handles, and its end. */
export type Bezier = readonly [Point, Point, Point]

/** A curve runs through each point in the direction from its last to its next neighbour. A closed one has no ends. */
function neighboursOf(curve: Curve, index: number) {
  const isClosed = isSamePoint(curve[0], curve.at(-1))
  const point = curve[index] ?? [0, 0]
  const before = curve[index - 1] ?? (isClosed ? curve.at(-2) : undefined) ?? point
  const after = curve[index + 1] ?? (isClosed ? curve[1] : undefined) ?? point
  return [before, after] as const
}

/** Between its points. Handles of a third of that length keep a curve from swinging out where they stand unevenly. */
export const piecesOf = (curve: Curve): Bezier[] =>
  curve.slice(1).map((end, index) => {
    const start = curve[index] ?? end
    const handle = distance(start, end) / 3
    const [before, next] = neighboursOf(curve, index)
    const [last, after] = neighboursOf(curve, index + 1)
    return [towards(start, before, next, handle), towards(end, after, last, handle), end]
  })

const rounded = (value: number) => Math.round(value * 100) / 100
const written = ([x, y]: Point) => `${rounded(x)} ${rounded(y)}`
const writtenPiece = (piece: Bezier) => `C${piece.map(written).join(' ')}`

const writtenCurve = (curve: Curve) => written(curve[0] ?? [0, 0]) + piecesOf(curve).map(writtenPiece).join('')

/** One closed line, as the `d` of an SVG path. */
export const pathOf = (start: Point, pieces: readonly Bezier[]) =>
  `M${written(start)}${pieces.map(writtenPiece).join('')}Z`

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
  const last = curve.length - 1
  const side = (sign: 1 | -1) =>
    curve.map((point, index): Point => {
      const width = ends + (middle - ends) * Math.sin((Math.PI * index) / last)
      const [x, y] = towards([0, 0], ...neighboursOf(curve, index), (sign * width) / 2)
      return [point[0] - y, point[1] + x]
    })
  return `M${writtenCurve(side(1))}L${writtenCurve(side(-1).toReversed())}Z`
}
