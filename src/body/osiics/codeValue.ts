import { joinRows, readRows, writeRows } from '@/forms/engine'
import type { OSIICSEntry } from '@/storage'

interface StoredCode extends OSIICSEntry {
  /** As the entry holds it, and as it's written back. */
  stored: string
}

export const parseOSIICSValue = (value: string): readonly StoredCode[] =>
  readRows(value).map((stored) => {
    const [bodyPart = '', code = '', diagnosis = ''] = stored.split('|')
    return { stored, bodyPart, code, diagnosis }
  })

/** As entries store it. Several diagnoses can share a code. */
export const rowOf = ({ bodyPart, code, diagnosis }: OSIICSEntry) => [bodyPart, code, diagnosis].join('|')

/** A code stands in a value once: another diagnosis of it takes the place of the first. */
export function addRow(codes: readonly StoredCode[], row: string) {
  const [added] = parseOSIICSValue(row)
  return writeRows([...codes.filter(({ code }) => code !== added?.code).map(({ stored }) => stored), row])
}

/** A shortened value has no marker, and nothing is left of it once the last code is gone. */
export const removeSelectedOption = (codes: readonly StoredCode[], removed: StoredCode) =>
  joinRows(codes.filter((code) => code !== removed).map(({ stored }) => stored))

export const codeText = ({ bodyPart, code, diagnosis }: OSIICSEntry) => [bodyPart, code, diagnosis].join(' - ')
