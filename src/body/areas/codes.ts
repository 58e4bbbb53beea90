/*
 * Lists the areas that each of the four figures draws and derives from them the options for the
 * search. The codes come from the translation keys, so an area without a text doesn't compile. One
 * code thus serves as the region's id, as the key of its text and as the source of its stored
 * name. The order within a figure matters for drawing, so the sorted lists are made as copies.
 */
import type { TranslationKey } from '@/i18n'

/** An area of the body, as drawings, stored values and texts name it: "LEFT_KNEE". */
export type BodyAreaCode = TranslationKey extends infer Key
  ? Key extends `form.body-area.body-part.${infer Code}`
    ? Code
    : never
  : never

/**
 * Each part exists on both sides, so these 16 make the 32 areas of the detailed front. The
 * constant assertion keeps the literal names, without which the combined codes would be plain
 * strings and fail the type check.
 */
const FRONT_PARTS = [
  'WRIST',
  'CHEST',
  'ABDOMEN',
  'KNEE',
  'FOOT',
  'ANKLE',
  'LOWER_LEG',
  'SHOULDER',
  'HAND',
  'NECK',
  'UPPER_ARM',
  'ELBOW',
  'FOREARM',
  'HIP_AND_GROIN',
  'HEAD',
  'THIGH',
] as const

/** The areas of each figure, in the order in which they are drawn. */
export const AREAS_OF_FIGURES = {
  simpleFront: [
    // Hidden under the lower arm; it can only be searched for.
    'RIGHT_WRIST',
    'RIGHT_TRUNK',
    'RIGHT_PELVIS',
    'RIGHT_LOWER_ARM_HAND',
    'RIGHT_UPPER_LEG',
    'RIGHT_LOWER_LEG_FOOT',
    'RIGHT_UPPER_ARM',
    'HEAD_NECK',
    'RIGHT_CHEST_SHOULDER',
    'LEFT_TRUNK',
    'LEFT_PELVIS',
    'LEFT_LOWER_ARM_HAND',
    'LEFT_UPPER_LEG',
    'LEFT_LOWER_LEG_FOOT',
    'LEFT_UPPER_ARM',
    'LEFT_CHEST_SHOULDER',
  ],
  simpleBack: [
    'LEFT_POSTERIOR_PELVIS',
    'RIGHT_POSTERIOR_PELVIS',
    'LEFT_POSTERIOR_UPPER_LEG',
    'RIGHT_POSTERIOR_UPPER_LEG',
    'POSTERIOR_HEAD_NECK',
    'RIGHT_THORACIC_SHOULDER',
    'LEFT_THORACIC_SHOULDER',
    'LEFT_LUMBAR',
    'RIGHT_LUMBAR',
    'LEFT_POSTERIOR_LOWER_LEG_FOOT',
    'RIGHT_POSTERIOR_LOWER_LEG_FOOT',
    'LEFT_POSTERIOR_UPPER_ARM',
    'RIGHT_POSTERIOR_UPPER_ARM',
    'LEFT_POSTERIOR_LOWER_ARM_HAND',
    'RIGHT_POSTERIOR_LOWER_ARM_HAND',
  ],
  complexFront: [
    ...FRONT_PARTS.map((part) => `RIGHT_${part}` as const),
    ...FRONT_PARTS.map((part) => `LEFT_${part}` as const),
  ],
  complexBack: [
    'LEFT_THORACIC_SPINE',
    'RIGHT_THORACIC_SPINE',
    'LEFT_POSTERIOR_TRUNK',
    'RIGHT_POSTERIOR_TRUNK',
    'LUMBAR_SPINE',
    'LEFT_SIDE',
    'RIGHT_SIDE',
    // Drawn in front, too.
    'RIGHT_NECK',
    'LEFT_NECK',
    'LEFT_BUTTOCK_AND_PELVIS',
    'RIGHT_BUTTOCK_AND_PELVIS',
    'LEFT_POSTERIOR_HEAD',
    'RIGHT_POSTERIOR_HEAD',
    'LEFT_POSTERIOR_SHOULDER',
    'RIGHT_POSTERIOR_SHOULDER',
    'LEFT_POSTERIOR_ELBOW',
    'RIGHT_POSTERIOR_ELBOW',
    'LEFT_POSTERIOR_UPPER_ARM',
    'RIGHT_POSTERIOR_UPPER_ARM',
    'LEFT_POSTERIOR_FOREARM',
    'RIGHT_POSTERIOR_FOREARM',
    'LEFT_POSTERIOR_WRIST',
    'RIGHT_POSTERIOR_WRIST',
    'LEFT_POSTERIOR_HAND',
    'RIGHT_POSTERIOR_HAND',
    'LEFT_POSTERIOR_ANKLE',
    'RIGHT_POSTERIOR_ANKLE',
    'LEFT_POSTERIOR_FOOT',
    'RIGHT_POSTERIOR_FOOT',
    'LEFT_POSTERIOR_THIGH',
    'RIGHT_POSTERIOR_THIGH',
    'LEFT_POSTERIOR_LOWER_LEG',
    'RIGHT_POSTERIOR_LOWER_LEG',
  ],
} satisfies Record<string, readonly BodyAreaCode[]>

const { simpleFront, simpleBack, complexFront, complexBack } = AREAS_OF_FIGURES

/**
 * The two simple figures share no code, so joining them gives no duplicates.
 */
export const SimpleOptions: readonly BodyAreaCode[] = [...simpleFront, ...simpleBack]
/**
 * The necks are drawn in front and behind. Without the set, each would have two rows with the same
 * key in the search: 32 and 33 areas make 63 options, not 65.
 */
export const ComplexOptions: readonly BodyAreaCode[] = [...new Set<BodyAreaCode>([...complexFront, ...complexBack])]

/** For the list in which areas are searched: in the order of the codes, whatever the language. */
const asOptions = (codes: readonly BodyAreaCode[]) => codes.toSorted().map((code) => ({ value: code, label: code }))

/**
 * Sorted by code, HEAD_NECK comes first, then the areas on the left, then those on the right. The
 * sheet shows translated names, so its rows needn't look alphabetical.
 */
export const SimpleOptionsValueLabel = asOptions(SimpleOptions)
export const ComplexOptionsValueLabel = asOptions(ComplexOptions)
