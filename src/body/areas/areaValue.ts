import { type FieldProperties, readRows, writeRows } from '@/forms/engine'

import { type BodyAreaCode, ComplexOptions, SimpleOptions } from './codes'

/** What a stored value names. Names that no figure knows were written by another client; they stay as they are. */
export interface MarkedArea {
  /** As the entry stores it: "Left Knee". */
  stored: string
  code: BodyAreaCode | undefined
}

const CODES = new Map<string, BodyAreaCode>([...SimpleOptions, ...ComplexOptions].map((code) => [code, code]))

const areaOf = (code: string): MarkedArea => ({
  code: CODES.get(code),
  stored: code
    .toLowerCase()
    .split('_')
    .map((word) => (word === 'and' ? word : word.slice(0, 1).toUpperCase() + word.slice(1)))
    .join(' '),
})

export const isMarked = (areas: readonly MarkedArea[], code: string) => areas.some((area) => area.code === code)

export function parseBodyDiagramValue(value: string) {
  const areas: MarkedArea[] = []
  for (const stored of readRows(value)) {
    const code = CODES.get(stored.replaceAll(' ', '_').toUpperCase())
    if (!code || !isMarked(areas, code)) areas.push({ stored, code })
  }
  return areas
}

export const parseValueToString = (areas: readonly MarkedArea[]) => writeRows(areas.map(({ stored }) => stored))

/** A new one comes last. */
export const toggleArea = (areas: readonly MarkedArea[], code: string) =>
  isMarked(areas, code) ? areas.filter((area) => area.code !== code) : [...areas, areaOf(code)]

/** The server's name of the setting is spelt like this. */
export const maximumAreas = (properties: FieldProperties) => {
  const maximum = Number(properties['maxiumumn-number-items'])
  return maximum > 1 ? maximum : 1
}
