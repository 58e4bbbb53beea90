import type { Point } from './curves'
import type { Figure, Region } from './drawFigure'
import type { Shape } from './shapes'

/** Regions narrower than this, in points on the screen, are easily missed by a finger. */
const NARROW = 16
/** By how much they may be missed. */
const REACH = 7
/** How far beside the body a finger still means it. */
const BESIDE = 12

const isInside = ([x, y]: Point, { box, polygon }: Shape) => {
  if (x < box.left || x > box.right || y < box.top || y > box.bottom) return false
  let isOdd = false
  for (const [index, [x1, y1]] of polygon.entries()) {
    const [x2, y2] = polygon.at(index - 1) ?? [x1, y1]
    if (y1 > y !== y2 > y && x < x1 + ((y - y1) / (y2 - y1)) * (x2 - x1)) isOdd = !isOdd
  }
  return isOdd
}

export const isOn = (point: Point, { shapes }: Region) => shapes.some((shape) => isInside(point, shape))

const widthOf = ({ shapes }: Region) =>
  Math.min(...shapes.map(({ box }) => Math.min(box.right - box.left, box.bottom - box.top)))

const distanceTo = ([x, y]: Point, { shapes }: Region) =>
  Math.min(...shapes.flatMap(({ polygon }) => polygon.map(([px, py]) => Math.hypot(px - x, py - y))))

const isUnder = (upper: Region, { shapes }: Region) =>
  shapes.every(({ box }) => isOn([(box.left + box.right) / 2, (box.top + box.bottom) / 2], upper))

/**
 * The region that a finger means: the topmost one under it, or the nearest one just beside the body. A narrow one is also
 * hit from its wider neighbour. `zoom` is how many points on the screen one of the figure takes.
 */
export function regionAt({ regions }: Figure, point: Point, zoom: number) {
  const under = regions.findLast((region) => isOn(point, region))
  const isNarrow = (region: Region) => widthOf(region) * zoom < NARROW
  if (under && isNarrow(under)) return under

  const candidates = under ? regions.filter((region) => isNarrow(region) && !isUnder(under, region)) : regions
  let nearest = { region: under, distance: under ? REACH : BESIDE }
  for (const region of candidates) {
    const distance = distanceTo(point, region) * zoom
    // Of two equally near ones, the later lies on top.
    if (distance <= nearest.distance) nearest = { region, distance }
  }
  return nearest.region
}
