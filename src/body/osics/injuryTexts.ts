/*
 * Turns stored injuries into words in the user's language, for lists, one-line summaries and the
 * picker's title. The stored English words are the input: each part is translated only while it
 * matches the app's own wording, and is otherwise passed on as it was recorded. The type of the
 * form field decides whether the side and aspect are put in front of the area.
 */
import type { Translate } from '@/i18n'

import { diagnosisText, type PickerMode } from './diagnosisTree'
import { type FrontBack, type LeftRight, MEDICAL_BODY_AREA, type StoredInjury } from './injuryValue'

/** What each type of field asks for, in the order of its buttons. */
const MODE_MAP = new Map<string | undefined, readonly PickerMode[]>([
  ['OSICS Diagram with Medical', ['injury', 'other']],
  ['OSICS Injury Diagram', ['injury']],
  ['OSICS Medical Diagram', ['other']],
  ['OSICS Illness Diagram', ['illness']],
])

const INJURY: readonly PickerMode[] = ['injury']

/**
 * A missing or unlisted type counts as an injury field, so its areas are shown with their side.
 */
export const modesOf = (formItemType: string | undefined) => MODE_MAP.get(formItemType) ?? INJURY

const SIDES = { Left: 'form.osics.body-location.left', Right: 'form.osics.body-location.right' } as const
const ASPECTS = {
  Anterior: 'form.osics.body-location.anterior',
  Posterior: 'form.osics.body-location.posterior',
} as const

const leftRightText = (side: LeftRight | undefined, t: Translate) => side && t(SIDES[side])
const frontBackText = (aspect: FrontBack | undefined, t: Translate) => aspect && t(ASPECTS[aspect])

/** "Left Anterior Ankle" */
export const placeText = (
  { leftRight, frontBack }: { leftRight?: LeftRight | undefined; frontBack?: FrontBack | undefined },
  region: string,
  t: Translate,
) => [leftRightText(leftRight, t), frontBackText(frontBack, t), region].filter(Boolean).join(' ')

/** An injury in the user's language. What was recorded in other words than the app's is shown in those. */
export function getTranslatedOSICSValue(injury: StoredInjury, formItemType: string | undefined, t: Translate) {
  const { bodyArea, diagnosis, known, region } = injury
  // "Left Hand|AVNL|Lunate" has a region through its code only. Its value isn't "Hand", so "Hand"
  // is shown as recorded. An empty area takes the region's text.
  const isNamedAsHere = !bodyArea || [region?.value, 'Lumbar Spine', MEDICAL_BODY_AREA].includes(bodyArea)
  const regionText = region && isNamedAsHere ? diagnosisText(region, t) : bodyArea
  // Without a side the area has its own wording, while `region` keeps the plain name of the
  // region.
  const area = bodyArea === 'Lumbar Spine' ? t('form.osics.diagnosis.LXXX-alt') : regionText
  // Under KJAX, "ACL tear, old" differs from the known wording and stays. An empty diagnosis takes
  // the known text.
  return {
    fullBodyArea: modesOf(formItemType).includes('injury') ? placeText(injury, area, t) : area,
    region: regionText,
    diagnosis: known && (!diagnosis || diagnosis === known.value) ? diagnosisText(known, t) : diagnosis,
    leftRightText: leftRightText(injury.leftRight, t),
    frontBackText: frontBackText(injury.frontBack, t),
  }
}

/** For places that only show it, on one line. */
export function injuryAsText(injury: StoredInjury, formItemType: string | undefined, t: Translate) {
  const { fullBodyArea, diagnosis } = getTranslatedOSICSValue(injury, formItemType, t)
  // Empty parts are dropped, so a text without code or diagnosis gets no trailing commas.
  return [fullBodyArea, injury.code, diagnosis].filter(Boolean).join(', ')
}
