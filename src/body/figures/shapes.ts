import { type Edge, endOf, reversed } from './drawHalf'
import { isSamePoint, pathOf, type Point, pointsAlong } from './curves'

/** A closed line in two forms: as it is drawn, and as the polygon in which a finger is looked for. */
export interface Shape {
  path: string
  polygon: readonly Point[]
  box: { left: number; right: number; top: number; bottom: number }
}

/** Between two joints there is one line at most, so its ends tell which it is. */
const isSameLine = (one: Edge, other: Edge) =>
  (isSamePoint(one.start, other.start) && isSamePoint(endOf(one), endOf(other))) ||
  (isSamePoint(one.start, endOf(other)) && isSamePoint(endOf(one), other.start))

/** The one outline of regions that touch: the edges that only one of them has, each beginning where the last ends. */
function outlineOf(edges: readonly Edge[]) {
  const rest = edges.filter((edge) => edges.every((other) => other === edge || !isSameLine(edge, other)))
  const outline: Edge[] = []
  for (let next = rest.pop(); next;) {
    outline.push(next)
    const end = endOf(next)
    const index = rest.findIndex((edge) => isSamePoint(edge.start, end) || isSamePoint(endOf(edge), end))
    const [edge] = index < 0 ? [] : rest.splice(index, 1)
    next = edge && (isSamePoint(edge.start, end) ? edge : reversed(edge))
  }
  return outline
}

/** One shape for regions that touch, given the edges of them all. */
export function shapeOf(edges: readonly Edge[]): Shape {
  const outline = outlineOf(edges)
  const start = outline[0]?.start ?? [0, 0]
  const polygon = outline.flatMap((edge) =>
    edge.pieces.flatMap((piece, index) => pointsAlong(edge.pieces[index - 1]?.[2] ?? edge.start, piece)),
  )
  const xs = polygon.map(([x]) => x)
  const ys = polygon.map(([, y]) => y)
  return {
    path: pathOf(
      start,
      outline.flatMap(({ pieces }) => pieces),
    ),
    polygon,
    box: { left: Math.min(...xs), right: Math.max(...xs), top: Math.min(...ys), bottom: Math.max(...ys) },
  }
}
