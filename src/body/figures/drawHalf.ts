import { bandAround, type Bezier, type Curve, type Pen, piecesOf, type Point } from './curves'

/**
 * Half a figure, as a map: joints, the lines that run through them, and the regions between the lines. Regions that meet
 * share their line, so there is no gap, and a joint is moved in one place. The other half is the mirror image.
 *
 * A line is written as the joints and the points ("x,y") that it runs through. Between two joints there is one line at most.
 */
export interface Artwork {
  /** The x of the mirror. */
  middle: number
  joints: Readonly<Record<string, string>>
  /** Where the figure ends. */
  contour: readonly string[]
  /** Where regions meet; fingers too, which a thick line would fill. */
  borders: readonly string[]
  /** Muscles, a face: what divides nothing. */
  details: readonly string[]
  /** The joints around each region, in their order. */
  regions: Readonly<Record<string, string>>
}

const PENS = {
  contour: { ends: 1, middle: 1.6 },
  borders: { ends: 1, middle: 1 },
  details: { ends: 0.1, middle: 0.8 },
} satisfies Record<string, Pen>

/** A part of a closed line. */
export interface Edge {
  start: Point
  pieces: readonly Bezier[]
}

export const endOf = ({ start, pieces }: Edge): Point => pieces.at(-1)?.[2] ?? start

export const reversed = (edge: Edge): Edge => {
  const starts = [edge.start, ...edge.pieces.map(([, , end]) => end)]
  return {
    start: endOf(edge),
    pieces: edge.pieces
      .map(([first, second], index): Bezier => [second, first, starts[index] ?? edge.start])
      .toReversed(),
  }
}

/** One half of a figure: what its pen draws, and the edges of its regions. */
export function drawHalf(artwork: Artwork, isMirrored: boolean) {
  const pointOf = (written: string): Point => {
    const [x = Number.NaN, y = Number.NaN] = (artwork.joints[written] ?? written).split(',').map(Number)
    if (Number.isNaN(x + y)) throw new Error(`The figure has no joint "${written}"`)
    return [isMirrored ? 2 * artwork.middle - x : x, y]
  }
  const curveOf = (line: string): Curve => line.split(' ').map(pointOf)

  const edges = new Map<string, Edge>()
  for (const line of [...artwork.contour, ...artwork.borders]) {
    const names = line.split(' ')
    const curve = curveOf(line)
    const pieces = piecesOf(curve)
    let from = 0
    for (const [to, name] of names.entries()) {
      if (to === 0 || !(name in artwork.joints)) continue
      const edge = { start: curve[from] ?? [0, 0], pieces: pieces.slice(from, to) } satisfies Edge
      edges.set(`${names[from]} ${name}`, edge)
      edges.set(`${name} ${names[from]}`, reversed(edge))
      from = to
    }
  }

  const edgesAround = (region: string): Edge[] => {
    const joints = region.split(' ')
    return joints.map((joint, index) => {
      const way = `${joint} ${joints[(index + 1) % joints.length]}`
      const edge = edges.get(way)
      if (!edge) throw new Error(`The figure has no line from "${way.replace(' ', '" to "')}"`)
      return edge
    })
  }

  return {
    lines: (['contour', 'borders', 'details'] as const)
      .flatMap((kind) => artwork[kind].map((line) => bandAround(curveOf(line), PENS[kind])))
      .join(''),
    regions: Object.entries(artwork.regions).map(([name, region]) => [name, edgesAround(region)] as const),
  }
}
