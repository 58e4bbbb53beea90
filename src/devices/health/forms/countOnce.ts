import type { Quantity, QuantitySample } from '@/platform/health'

import { overlap, type Span } from '../days'

const sumOf = (samples: readonly Quantity[]) => samples.reduce((sum, { quantity }) => sum + quantity, 0)

/** The part of it in which nothing else lies. The others come in the order of their starts. */
function freeShare({ start, end }: Span, others: readonly Span[]) {
  let [covered, until] = [0, start]
  for (const other of others) {
    covered += overlap(other, { start: until, end })
    until = Math.max(until, other.end)
  }
  return end > start ? 1 - covered / (end - start) : 1
}

/**
 * What was measured, without what several have counted: phone and watch count the same steps, and an app tells the energy of a
 * run as the watch does. Where they overlap, the one counts that has more of the day.
 */
export function countOnce(samples: readonly QuantitySample[]): readonly Quantity[] {
  const sources = new Map<string | undefined, QuantitySample[]>()
  for (const sample of samples) {
    const id = sample.sourceRevision?.source.bundleIdentifier
    const others = sources.get(id)
    if (others) others.push(sample)
    else sources.set(id, [sample])
  }
  const counted: Span[] = []
  return [...sources.values()]
    .toSorted((one, other) => sumOf(other) - sumOf(one))
    .flatMap((measured) => {
      const spans = measured.map(({ startDate, endDate, quantity, unit }) => {
        const span = { start: startDate.getTime(), end: endDate.getTime() }
        const part = quantity * freeShare(span, counted)
        return { ...span, quantity: unit === 'count' ? Math.round(part) : part, unit }
      })
      counted.push(...spans)
      counted.sort((one, other) => one.start - other.start)
      return spans
    })
}
