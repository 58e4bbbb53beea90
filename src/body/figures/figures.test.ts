/*
 * Lays one grid of places over the three figures of each view and counts the regions on every
 * place, which shows where figures disagree or regions overlap. Single touches then go through
 * `regionAt`, where the size on the screen decides along with the place. The grid asks `isOn`
 * alone, so it knows nothing of the extra reach that narrow regions get.
 */
import {
  ComplexBodyDiagramBack,
  ComplexBodyDiagramFront,
  SimpleBodyDiagramBack,
  SimpleBodyDiagramFront,
} from '../areas/figures'
import { BodyDiagramBack, BodyDiagramFront } from '../osics/diagram/figures'
import type { Point } from './curves'
import type { Figure, Region } from './drawFigure'
import { isOn, regionAt } from './regionAt'

/** Close enough that none of the regions slips through. */
const STEP = 7

/**
 * `Array.from` cuts the lengths down to whole numbers, 62 rows of 38, so 2356 places from 0.3,0.3
 * to 259.3,427.3.
 */
const places = Array.from({ length: 440 / STEP }, (_, row) =>
  Array.from({ length: 270 / STEP }, (__, column): Point => [column * STEP + 0.3, row * STEP + 0.3]),
).flat()

/**
 * Left out of the count, or a place where it lies under another region would count as two. The
 * figure is told by its number of regions, so this has to follow when that number changes.
 */
const isHidden = ({ id }: Region, { regions }: Figure) => id === 'RIGHT_WRIST' && regions.length === 16

test.each([
  ['front', [SimpleBodyDiagramFront(), ComplexBodyDiagramFront(), BodyDiagramFront()]],
  ['back', [SimpleBodyDiagramBack(), ComplexBodyDiagramBack(), BodyDiagramBack()]],
])('the %s of the body is the same in all figures, and no region lies on another', (_, figures) => {
  const countsAt = (place: Point) =>
    figures.map((figure) => figure.regions.filter((region) => isOn(place, region) && !isHidden(region, figure)).length)
  const counted = places.map((place) => ({ place, counts: countsAt(place) }))
  // Counts of 1, 1, 0 fail because the figures differ, and 2, 2, 2 because regions overlap; 0, 0,
  // 0 is a place off the body. Comparing with an empty list makes a failure print the places and
  // their counts.
  expect(counted.filter(({ counts }) => new Set(counts).size > 1 || Math.max(...counts) > 1)).toEqual([])
  // Figures without regions would pass the check above with nothing but zeros, so at least 236 of
  // the 2356 places must be on a region in some figure.
  expect(counted.filter(({ counts }) => counts.includes(1)).length).toBeGreaterThan(places.length / 10)
})

test.each<[string, Figure, Point, string | undefined]>([
  ['a knee', ComplexBodyDiagramFront(), [113, 317], 'RIGHT_KNEE'],
  ['just above a knee', ComplexBodyDiagramFront(), [113, 308], 'RIGHT_KNEE'],
  ['a thigh', ComplexBodyDiagramFront(), [113, 300], 'RIGHT_THIGH'],
  ["the palm on the viewer's right", ComplexBodyDiagramFront(), [250, 211], 'LEFT_HAND'],
  ['the air beside a foot', ComplexBodyDiagramFront(), [86, 438], 'RIGHT_FOOT'],
  ['the air further away', ComplexBodyDiagramFront(), [75, 438], undefined],
  ['the wrist under the lower arm', SimpleBodyDiagramFront(), [34, 203], 'RIGHT_LOWER_ARM_HAND'],
  ['the air beside that wrist', SimpleBodyDiagramFront(), [23, 196], 'RIGHT_LOWER_ARM_HAND'],
  ['the middle of the neck', SimpleBodyDiagramFront(), [136.5, 70], 'HEAD_NECK'],
  ['an ear from behind', ComplexBodyDiagramBack(), [116, 32], 'LEFT_POSTERIOR_HEAD'],
  ['the left of the back', SimpleBodyDiagramBack(), [120, 180], 'LEFT_LUMBAR'],
  ['the loins across the spine', ComplexBodyDiagramBack(), [142, 180], 'LUMBAR_SPINE'],
  ['a hand with its wrist', BodyDiagramBack(), [250, 211], 'WXXX'],
])('a finger on %s', (_, figure, place, region) => {
  // At zoom 1 a unit of the figure is one point on the screen, so the limits in `regionAt` apply
  // to these coordinates as they stand.
  expect(regionAt(figure, place, 1)?.id).toBe(region)
})

test('a larger knee needs no help', () => {
  // The place that gives the knee at zoom 1. Widths and distances are multiplied by the zoom, so
  // at 2.5 only regions under 6.4 units count as narrow, and their reach shrinks from 7 units to
  // 2.8.
  expect(regionAt(ComplexBodyDiagramFront(), [113, 308], 2.5)?.id).toBe('RIGHT_THIGH')
})
