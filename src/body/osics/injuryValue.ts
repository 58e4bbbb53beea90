import { readRows } from '@/forms/engine'
import type { Diagnosis } from '@/i18n'

import { findDiagnosis, findRegion } from './diagnosisTree'

export type LeftRight = 'Left' | 'Right'
export type FrontBack = 'Anterior' | 'Posterior'

/** What entries name as the area of every diagnosis that is no injury. */
export const MEDICAL_BODY_AREA = 'Medical Illness'

/** An injury or illness, in the English words that entries store in every language. */
export interface OSICSEntry {
  /** The region of the body: "Knee". */
  bodyArea: string
  code: string
  diagnosis: string
  leftRight?: LeftRight | undefined
  frontBack?: FrontBack | undefined
}

export interface StoredInjury extends OSICSEntry {
  /** As the entry holds it, whoever wrote it. It's written back like this, to the letter. */
  stored: string
  /** The region that its words name, or else that of its code. Without either, its area is the whole text of its place. */
  region: Diagnosis | undefined
  /** What the code stands for here. Other clients may have other words for it, and theirs were recorded. */
  known: Diagnosis | undefined
}

const PLACE = /^(?<leftRight>Left|Right)?\s?(?<frontBack>Anterior|Posterior)?\s?(?<bodyArea>.*)$/s

const isLeftRight = (word: string | undefined): word is LeftRight => word === 'Left' || word === 'Right'
const isFrontBack = (word: string | undefined): word is FrontBack => word === 'Anterior' || word === 'Posterior'

function readInjury(stored: string): StoredInjury {
  const [place = '', code = '', diagnosis = ''] = stored.split('|')
  const { leftRight, frontBack, bodyArea = '' } = PLACE.exec(place)?.groups ?? {}
  const placed = findDiagnosis(code, diagnosis)
  const known = placed?.diagnosis
  const region = findRegion(bodyArea) ?? placed?.region
  if (!region) return { stored, region, known, bodyArea: place, code, diagnosis }
  return {
    stored,
    region,
    known,
    bodyArea,
    code,
    diagnosis,
    leftRight: isLeftRight(leftRight) ? leftRight : undefined,
    frontBack: isFrontBack(frontBack) ? frontBack : undefined,
  }
}

/** Everything that a value holds, also what other clients have written in words or codes of their own. */
export const readInjuries = (value: string): readonly StoredInjury[] => readRows(value).map(readInjury)

/** Stored entries tell the lumbar region's sides by these words. The right one has two blanks. */
const lumbarArea = (side: LeftRight | undefined) => {
  if (!side) return 'Lumbar Spine'
  return side === 'Right' ? ' Lumbar' : 'Lumbar'
}

/** An injury as entries store it. */
export function storedForm({ bodyArea, code, diagnosis, leftRight, frontBack }: OSICSEntry) {
  const area = bodyArea === 'Lumbar' ? lumbarArea(leftRight) : bodyArea
  return [[leftRight, frontBack, area].filter(Boolean).join(' '), code, diagnosis].join('|')
}
