import type { PerformanceStandardRule } from '@/api'

import { asText } from './asText'

interface ColouredValue {
  formItemType?: string | undefined
  performanceStandardRule: PerformanceStandardRule | undefined
  value: unknown
  isTable?: boolean | null | undefined
}

/** The colour that a value earns, in forms and reports. A slider shows its own, so outside a table it gets none here. */
export function getPerformanceStandardColor({
  formItemType,
  performanceStandardRule: rule,
  value,
  isTable,
}: ColouredValue) {
  const text = asText(value)
  if (!rule || !text) return undefined
  if (formItemType === 'Slider' && !isTable) return undefined
  const { defaultResult, categoryResultMap, upperLimResultPairs } = rule.value
  if (rule.key === 'categorical') return categoryResultMap?.[text] || defaultResult
  const number = Number.parseFloat(text)
  const band = Object.values(upperLimResultPairs ?? {}).find(
    ({ upperLimit, result }) => result && number <= Number.parseFloat(upperLimit),
  )
  return band?.result ?? defaultResult
}
