/*
 * Checks that the indented outlines become the right trees and that `diagnosisTexts` keeps the
 * first text of a repeated code. Odd spellings and blanks in the expected texts are deliberate,
 * since stored entries hold them exactly so.
 */
import { diagnoses, type Diagnosis, diagnosisTexts } from '.'

/**
 * Gives a node's own code first, then those below it, depth first.
 */
const codesBelow = ({ code, subValues = [] }: Diagnosis): string[] => [code, ...subValues.flatMap(codesBelow)]

test('the outlines are read with their depth and their blanks; a code that stands twice has its first text', () => {
  const [head] = diagnoses.injuries
  expect(head?.subValues?.[1]?.subValues?.[0]).toMatchObject({ code: 'HKXX', subValues: [{ code: 'HKXQ' }, {}, {}] })
  expect(diagnosisTexts['form.osics.diagnosis.HFSX']).toBe('Skull/cranial  fractue')
  expect(diagnosisTexts['form.osics.diagnosis.ATLX']).toBe('Posterior crural compartment ')
  expect(diagnosisTexts['form.osics.diagnosis.cause unknown']).toMatch(/^Other venous disease/)

  const illness = diagnoses.other.find(({ code }) => code === 'MXXX')
  expect(illness?.subValues?.filter(({ code }) => code === 'MEXX').map(({ value }) => value)).toEqual([
    'Tumours',
    'Osteoma / Malignancies',
    'Osteosarcoma / Malignancies',
  ])
  expect(diagnosisTexts['form.osics.diagnosis.MEXX']).toBe('Tumours')
})

test('a code begins like its region, so that a mistyped line is noticed', () => {
  const strangers = [...diagnoses.injuries, ...diagnoses.other].flatMap((root) =>
    codesBelow(root).filter((code) => !code.startsWith(root.code.charAt(0))),
  )
  // These are the accepted exceptions, in outline order; any other code with a foreign first
  // letter fails the test.
  expect(strangers).toEqual(['AVNL', 'GCVX', 'SFMX', 'B', 'hand', 'cause unknown'])
})
