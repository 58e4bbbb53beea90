import type { PerformanceStandardRule } from '@/api'

/**
 * The colour that a cell of a report earns. The server may write a label behind it: "#60D272:Ready". Forms have a rule of
 * their own, in which a slider is coloured in its own way.
 */
export function getPerformanceStandardColor(rule: PerformanceStandardRule | undefined, text: string) {
  if (!text || !rule?.value) return undefined
  return resultOf(rule, text)?.split(':')[0] || undefined
}

function resultOf({ key, value }: PerformanceStandardRule, text: string) {
  const { defaultResult, categoryResultMap, upperLimResultPairs } = value
  if (key === 'categorical') return categoryResultMap?.[text] || defaultResult
  if (key !== 'numeric') return defaultResult
  const number = Number.parseFloat(text)
  const band = Object.values(upperLimResultPairs ?? {}).find(
    ({ upperLimit, result }) => upperLimit && result && number <= Number.parseFloat(upperLimit),
  )
  return band?.result ?? defaultResult
}
