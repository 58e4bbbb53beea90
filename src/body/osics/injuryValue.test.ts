/*
 * Checks that injuries survive the way from entry to stored text and back, and that they are shown
 * in the right words. The cases cover places with and without a side, the two spellings of the
 * lumbar region, codes shared by several diagnoses, and texts that the catalogue doesn't hold.
 */
import { diagnoses, type Diagnosis, i18n } from '@/i18n'

import { getTranslatedOSICSValue, injuryAsText } from './injuryTexts'
import { readInjuries, storedForm } from './injuryValue'

/**
 * Flattens a diagnosis and its whole subtree, so that deep levels are tested too.
 */
const withThoseBelow = (diagnosis: Diagnosis): Diagnosis[] => [
  diagnosis,
  ...(diagnosis.subValues ?? []).flatMap(withThoseBelow),
]
const sprain = { code: 'AJSX', diagnosis: 'Ankle syndesmosis sprain' }

// The second blank in "Right  Lumbar" must not end up in the area: the pattern allows one blank
// after the side and one after the absent aspect, which leaves "Lumbar".
test.each([
  [{ bodyArea: 'Ankle', leftRight: 'Left', frontBack: 'Anterior' }, 'Left Anterior Ankle'],
  [{ bodyArea: 'Knee', leftRight: 'Right' }, 'Right Knee'],
  [{ bodyArea: 'Lumbar', leftRight: 'Left' }, 'Left Lumbar'],
  [{ bodyArea: 'Lumbar', leftRight: 'Right' }, 'Right  Lumbar'],
  [{ bodyArea: 'Medical Illness' }, 'Medical Illness'],
] as const)('%j is stored as "%s" and read back', (place, text) => {
  const stored = storedForm({ ...sprain, ...place })
  expect(stored).toBe(`${text}|AJSX|Ankle syndesmosis sprain`)
  expect(readInjuries(`#!MULTI_ROW!#${stored}`)).toMatchObject([{ ...sprain, ...place }])
})

test('the lumbar spine has no side', () => {
  const stored = storedForm({ bodyArea: 'Lumbar', code: 'LCXX', diagnosis: 'Lumbar disc injury' })
  const [injury] = readInjuries(stored)
  // The area comes back as "Lumbar Spine", not as the "Lumbar" that went in, yet it still leads to
  // the region "Lumbar".
  expect(injury).toMatchObject({ bodyArea: 'Lumbar Spine', leftRight: undefined })
  expect(injury && getTranslatedOSICSValue(injury, 'OSICS Injury Diagram', i18n.t)).toMatchObject({
    fullBodyArea: 'Lumbar Spine',
    region: 'Lumbar',
  })
})

test('every diagnosis is read as itself, also one that shares its code', () => {
  const all = [...diagnoses.injuries, ...diagnoses.other].flatMap(withThoseBelow)
  const misread = all.filter(({ code, value }) => {
    // The area is the same for all, so only code and text can tell the diagnoses apart.
    const [injury] = readInjuries(storedForm({ bodyArea: 'Knee', code, diagnosis: value }))
    return injury?.known?.value !== value || injury.known.code !== code
  })
  expect(misread).toEqual([])
})

test.each([
  ['a known code in other words', 'Left Knee|KJAX|ACL tear, old', 'Left Knee, KJAX, ACL tear, old'],
  ['an unknown code', 'Left Knee|K99.1|Housemaid’s knee', 'Left Knee, K99.1, Housemaid’s knee'],
  ['a text without a code', 'Sore after the match', 'Sore after the match'],
  ['a known code at another place', 'Left Hand|AVNL|Lunate', 'Left Hand, AVNL, Lunate'],
  ['an illness', 'Medical Illness|MVHX|Heat stroke', 'Medical Illness, MVHX, Heat stroke'],
])('%s stays to the letter, and is shown', (_, stored, shown) => {
  // The second row shows that rows are split at the right spot and that its two blanks are kept.
  const value = `#!MULTI_ROW!#${stored}~~Right  Lumbar|LCXX|Lumbar disc injury`
  const [injury, other] = readInjuries(value)
  expect([injury?.stored, other?.stored]).toEqual([stored, 'Right  Lumbar|LCXX|Lumbar disc injury'])
  expect(injury && injuryAsText(injury, 'OSICS Injury Diagram', i18n.t)).toBe(shown)
})
