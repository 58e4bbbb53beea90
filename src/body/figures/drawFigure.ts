import { type Artwork, drawHalf, type Edge } from './drawHalf'
import { back } from './artwork/back'
import { front } from './artwork/front'
import { type Shape, shapeOf } from './shapes'

/** Sides are the person's own. */
export type Side = 'Left' | 'Right'

export const SIDES: readonly Side[] = ['Left', 'Right']

export interface Region {
  /** What the region stands for: a body area, or a region of the injury codes. */
  id: string
  side?: Side | undefined
  shapes: readonly Shape[]
}

/** A drawing of the body. */
export interface Figure {
  width: number
  height: number
  /** Later ones lie on top. */
  regions: readonly Region[]
  /** The lines over the regions, as the `d` of one path. */
  outline: string
}

export interface RegionPlan {
  id: string
  side?: Side | undefined
  /** For each shape the areas of the artwork, with their side, that become one: "LEFT_KNEE". */
  shapes: readonly (readonly string[])[]
}

/** Figures are worked out when they are first shown, and then kept. */
function once<Value>(make: () => Value) {
  let made: Value | undefined
  return () => (made ??= make())
}

const drawBothHalves = (artwork: Artwork, sideAsDrawn: Side) =>
  once(() => {
    const halves = SIDES.map((side) => ({ side, drawn: drawHalf(artwork, side !== sideAsDrawn) }))
    return {
      outline: halves.map(({ drawn }) => drawn.lines).join(''),
      areas: new Map(
        halves.flatMap(({ side, drawn }) =>
          drawn.regions.map(([name, edges]): [string, readonly Edge[]] => [`${side.toUpperCase()}_${name}`, edges]),
        ),
      ),
    }
  })

const VIEWS = {
  front: { width: 273, height: 445, draw: drawBothHalves(front, 'Right') },
  back: { width: 272, height: 443, draw: drawBothHalves(back, 'Left') },
}

export const figureOf = (view: keyof typeof VIEWS, plans: readonly RegionPlan[]) =>
  once((): Figure => {
    const { draw, ...size } = VIEWS[view]
    const { outline, areas } = draw()
    const edgesOf = (area: string) => {
      const edges = areas.get(area)
      if (!edges) throw new Error(`The figure has no area ${area}`)
      return edges
    }
    return {
      ...size,
      outline,
      regions: plans.map(({ shapes, ...region }) => ({
        ...region,
        shapes: shapes.map((drawn) => shapeOf(drawn.flatMap(edgesOf))),
      })),
    }
  })
