/*
 * Turns the lists of area codes into the four figures that the field draws. Each code is split
 * into side and area, the area is looked up as a set of smaller parts, and the parts go to
 * figureOf as one shape under the code as id. The simple figures are thus put together from the
 * same parts as the detailed ones.
 */
import { figureOf, SIDES } from '../figures/drawFigure'
import { AREAS_OF_FIGURES, type BodyAreaCode } from './codes'

/** What the areas of the simple figures are made of. The right wrist is drawn as it is. */
const SIMPLE_AREAS: Readonly<Record<string, string>> = {
  HEAD_NECK: 'HEAD NECK',
  CHEST_SHOULDER: 'CHEST SHOULDER',
  TRUNK: 'ABDOMEN',
  PELVIS: 'HIP_AND_GROIN',
  UPPER_ARM: 'UPPER_ARM ELBOW',
  LOWER_ARM_HAND: 'FOREARM WRIST HAND',
  UPPER_LEG: 'THIGH KNEE',
  LOWER_LEG_FOOT: 'LOWER_LEG ANKLE FOOT',

  POSTERIOR_HEAD_NECK: 'POSTERIOR_HEAD NECK',
  THORACIC_SHOULDER: 'THORACIC_SPINE POSTERIOR_SHOULDER',
  LUMBAR: 'POSTERIOR_TRUNK SIDE LUMBAR_SPINE',
  POSTERIOR_PELVIS: 'BUTTOCK_AND_PELVIS',
  POSTERIOR_UPPER_ARM: 'POSTERIOR_UPPER_ARM POSTERIOR_ELBOW',
  POSTERIOR_LOWER_ARM_HAND: 'POSTERIOR_FOREARM POSTERIOR_WRIST POSTERIOR_HAND',
  POSTERIOR_UPPER_LEG: 'POSTERIOR_THIGH',
  POSTERIOR_LOWER_LEG_FOOT: 'POSTERIOR_LOWER_LEG POSTERIOR_ANKLE POSTERIOR_FOOT',
}

/** Each area as one shape. An area without a side has both halves. */
const plansOf = (codes: readonly BodyAreaCode[], areas: Readonly<Record<string, string>> = {}) =>
  codes.map((id) => {
    const side = SIDES.find((name) => id.startsWith(`${name.toUpperCase()}_`))
    // RIGHT_LOWER_ARM_HAND leaves LOWER_ARM_HAND, which becomes RIGHT_FOREARM, RIGHT_WRIST and
    // RIGHT_HAND. HEAD_NECK has no side and keeps its full name.
    const area = side ? id.slice(side.length + 1) : id
    // An area that isn't in the table stands for itself, as RIGHT_WRIST does.
    const drawn = (areas[area] ?? area).split(' ')
    return {
      id,
      side,
      shapes: [(side ? [side] : SIDES).flatMap((half) => drawn.map((part) => `${half.toUpperCase()}_${part}`))],
    }
  })

export const SimpleBodyDiagramFront = figureOf('front', plansOf(AREAS_OF_FIGURES.simpleFront, SIMPLE_AREAS))
export const SimpleBodyDiagramBack = figureOf('back', plansOf(AREAS_OF_FIGURES.simpleBack, SIMPLE_AREAS))
/**
 * Without a table, each area is a single part, except that LUMBAR_SPINE on the back joins its two
 * halves.
 */
export const ComplexBodyDiagramFront = figureOf('front', plansOf(AREAS_OF_FIGURES.complexFront))
export const ComplexBodyDiagramBack = figureOf('back', plansOf(AREAS_OF_FIGURES.complexBack))
