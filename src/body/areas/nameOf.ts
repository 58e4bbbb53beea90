import type { Translate } from '@/i18n'

import type { MarkedArea } from './areaValue'
import type { BodyAreaCode } from './codes'

/** The same place in front and behind. Some languages have one name for both. */
const NAMESAKES: readonly (readonly [front: BodyAreaCode, back: BodyAreaCode])[] = [
  ['LEFT_CHEST_SHOULDER', 'LEFT_THORACIC_SHOULDER'],
  ['RIGHT_CHEST_SHOULDER', 'RIGHT_THORACIC_SHOULDER'],
]

/** What an area is called in lists. */
export function areaName(code: BodyAreaCode, t: Translate) {
  const name = t(`form.body-area.body-part.${code}`)
  const other = NAMESAKES.find((pair) => pair.includes(code))?.find((each) => each !== code)
  if (!other || t(`form.body-area.body-part.${other}`) !== name) return name
  const isInFront = NAMESAKES.some(([front]) => front === code)
  return `${name} (${t(isInFront ? 'form.body-area.front' : 'form.body-area.back')})`
}

/** What no figure knows is shown as it is stored. */
export const nameOf = ({ code, stored }: MarkedArea, t: Translate) => (code ? areaName(code, t) : stored)
