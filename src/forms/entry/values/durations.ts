type DurationUnit = 'hours' | 'minutes' | 'seconds' | 'milliseconds'

/** How a duration is typed: one box for each unit, in lists of the same order. */
export interface DurationLayout {
  fieldNames: readonly DurationUnit[]
  /** A box that is left is filled up to this many characters. */
  requiredChars: readonly number[]
  placeholders: readonly string[]
  /** Stands after each box but the last. */
  delimiters: readonly string[]
  /** From the number in a box. */
  toMilliseconds: readonly ((count: number) => number)[]
  /** To the number in a box. The first box takes all that is above it. */
  toFormatted: readonly ((milliseconds: number) => number)[]
}

const UNITS: Readonly<Record<string, { name: DurationUnit; length: number }>> = {
  h: { name: 'hours', length: 3_600_000 },
  m: { name: 'minutes', length: 60_000 },
  s: { name: 'seconds', length: 1000 },
  S: { name: 'milliseconds', length: 1 },
}

const unitOf = (run: string) => UNITS[run.charAt(0)] ?? { name: 'milliseconds', length: 1 }

/**
 * The next larger unit that a layout has takes what is above this one. Below 0, as before midnight, all counts are too, so
 * that they still add up.
 */
const countOf = (milliseconds: number, run: string, largerRun: string | undefined) => {
  const { length } = unitOf(run)
  const whole = Math.floor(milliseconds)
  return Math.trunc((largerRun ? whole % unitOf(largerRun).length : whole) / length)
}

function layoutOf(format: string): DurationLayout {
  const placeholders = format.split(/[:.]/)
  return {
    fieldNames: placeholders.map((run) => unitOf(run).name),
    requiredChars: placeholders.map((run, index) => (index === 0 ? 0 : run.length)),
    placeholders,
    delimiters: format.match(/[:.]/g) ?? [],
    toMilliseconds: placeholders.map((run) => (count) => Math.floor(count) * unitOf(run).length),
    toFormatted: placeholders.map((run, index) => (ms) => countOf(ms, run, placeholders[index - 1])),
  }
}

/** By the "duration-format" of a field. */
export const DURATION_FORMATS: Readonly<Record<string, DurationLayout>> = Object.fromEntries(
  [
    'ss',
    'ss.S',
    'ss.SS',
    'ss.SSS',
    'mm:ss',
    'mm:ss.S',
    'mm:ss.SS',
    'mm:ss.SSS',
    'hh:mm:ss',
    'hh:mm:ss.S',
    'hh:mm:ss.SS',
    'hh:mm:ss.SSS',
    'hh:mm',
    'mm',
  ].map((format) => [format, layoutOf(format)]),
)

/** Milliseconds are the digits after a point: 50 of them are "05" in two digits. */
export const millisecondDigits = (milliseconds: number, digits: number) =>
  String(milliseconds).padStart(3, '0').slice(0, digits)

/** Writes 3,725,000 ms as "01:02:05" in "hh:mm:ss" and as "62:05" in "mm:ss". Nothing for what is no number. */
export function formatDuration(milliseconds: number, format: string): string {
  if (Number.isNaN(milliseconds)) return ''
  if (milliseconds < 0) return `-${formatDuration(-milliseconds, format)}`
  const runs = [...format.matchAll(/h+|m+|s+|S+/g)].map(([run]) => run)
  const sorted = runs.toSorted((run, other) => unitOf(other).length - unitOf(run).length)
  return format.replaceAll(/h+|m+|s+|S+/g, (run) => {
    const count = countOf(milliseconds, run, sorted[sorted.indexOf(run) - 1])
    return run.startsWith('S') && sorted.length > 1
      ? millisecondDigits(count, run.length)
      : String(count).padStart(run.length, '0')
  })
}
