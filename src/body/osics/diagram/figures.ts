import { figureOf, type RegionPlan, SIDES } from '../../figures/drawFigure'

/** An injury region, and what is drawn of it on either side: each area is a shape of its own. */
type DrawnRegion = readonly [id: string, ...areas: string[]]

const onBothSides = ([id, ...areas]: DrawnRegion): RegionPlan[] =>
  SIDES.map((side) => ({ id, side, shapes: areas.map((area) => [`${side.toUpperCase()}_${area}`]) }))

const FRONT: readonly DrawnRegion[] = [
  ['OXXX', 'ABDOMEN'],
  ['AXXX', 'ANKLE'],
  ['CXXX', 'CHEST'],
  ['EXXX', 'ELBOW'],
  ['FXXX', 'FOOT'],
  ['RXXX', 'FOREARM'],
  ['HXXX', 'HEAD'],
  ['GXXX', 'HIP_AND_GROIN'],
  ['KXXX', 'KNEE'],
  ['QXXX', 'LOWER_LEG'],
  ['NXXX', 'NECK'],
  ['SXXX', 'SHOULDER'],
  ['TXXX', 'THIGH'],
  ['UXXX', 'UPPER_ARM'],
  ['WXXX', 'WRIST', 'HAND'],
]

const BACK: readonly DrawnRegion[] = [
  ['AXXX', 'POSTERIOR_ANKLE'],
  ['BXXX', 'BUTTOCK_AND_PELVIS'],
  ['CXXX', 'POSTERIOR_TRUNK'],
  ['EXXX', 'POSTERIOR_ELBOW'],
  ['FXXX', 'POSTERIOR_FOOT'],
  ['RXXX', 'POSTERIOR_FOREARM'],
  ['HXXX', 'POSTERIOR_HEAD'],
  ['QXXX', 'POSTERIOR_LOWER_LEG'],
  ['LXXX', 'SIDE'],
  ['NXXX', 'NECK'],
  ['SXXX', 'POSTERIOR_SHOULDER'],
  ['TXXX', 'POSTERIOR_THIGH'],
  ['DXXX', 'THORACIC_SPINE'],
  ['UXXX', 'POSTERIOR_UPPER_ARM'],
  ['WXXX', 'POSTERIOR_WRIST', 'POSTERIOR_HAND'],
]

/** The lumbar spine is the one region without a side. */
const LUMBAR_SPINE: RegionPlan = { id: 'LXXX', shapes: [['LEFT_LUMBAR_SPINE', 'RIGHT_LUMBAR_SPINE']] }

export const BodyDiagramFront = figureOf('front', FRONT.flatMap(onBothSides))
export const BodyDiagramBack = figureOf('back', [LUMBAR_SPINE, ...BACK.flatMap(onBothSides)])
