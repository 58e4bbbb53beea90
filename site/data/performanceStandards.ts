/**
 * Describes how the fields of a form are rated, as a list of standards whose rules are keyed by
 * field name. One builder makes rules that look up the chosen option, the other makes rules with
 * upper limits, and the list at the end combines them for forms 101 and 102. The keys repeat the
 * field names of those forms letter for letter, so a renamed field needs its rule renamed too.
 */
interface Rule {
  key: 'categorical' | 'numeric'
  value: {
    defaultResult: string
    categoryResultMap?: Record<string, string>
    upperLimResultPairs?: Record<string, { upperLimit: string; result: string }>
  }
}

export interface PerformanceStandard {
  id: number
  description: string
  formId: number
  applicationId: number
  ownerId: number
  rules: Record<string, Rule>
}

/**
 * The default is a bare colour, without the label that the mapped results carry after a colon.
 */
const byOption = (categoryResultMap: Record<string, string>): Rule => ({
  key: 'categorical',
  value: { defaultResult: '#8A8A8A', categoryResultMap },
})

/**
 * The result for values above the limits comes first and is stored as the default. The pairs are
 * keyed by position: byLimits(GOOD, ['12', POOR], ['18', WATCH]) stores POOR with '12' under "0"
 * and WATCH with '18' under "1". List the limits from low to high.
 */
const byLimits = (above: string, ...limits: [upperLimit: string, result: string][]): Rule => ({
  key: 'numeric',
  value: {
    defaultResult: above,
    upperLimResultPairs: Object.fromEntries(
      limits.map(([upperLimit, result], index) => [String(index), { upperLimit, result }]),
    ),
  },
})

const GOOD = '#2E9E5B:Good'
const WATCH = '#E0A100:Watch'
const POOR = '#D64545:Poor'

export const performanceStandards: PerformanceStandard[] = [
  {
    id: 701,
    description: 'Wellness traffic lights',
    formId: 101,
    applicationId: 1,
    ownerId: 2,
    rules: {
      'Wellness Score': byLimits(GOOD, ['12', POOR], ['18', WATCH]),
      'Resting Heart Rate (bpm)': byLimits(POOR, ['55', GOOD], ['65', WATCH]),
      Fatigue: byOption({ 'Very fresh': GOOD, Fresh: GOOD, Normal: WATCH, Tired: POOR, Exhausted: POOR }),
      Readiness: byOption({ Ready: GOOD, 'Take care': WATCH, 'Talk to your coach': POOR }),
    },
  },
  {
    id: 702,
    description: 'Session load',
    formId: 102,
    applicationId: 1,
    ownerId: 2,
    rules: { 'Training Load': byLimits(POOR, ['400', GOOD], ['700', WATCH]) },
  },
]
