import {
  askBehind,
  IPerformanceStandardService,
  logFailure,
  type PerformanceStandard,
  type PerformanceStandardRule,
  type ResultBand,
  SortDirection,
} from '@/api'
import { observeFields } from '@/state'

/** Which colour a value earns. */
export interface PerformanceStandardRuleModel extends PerformanceStandardRule {
  value: Required<PerformanceStandardRule['value']>
}

export interface PerformanceStandardModel extends PerformanceStandard {
  /** By the name of the field. */
  rules: Record<string, PerformanceStandardRuleModel>
}

/** The site's performance standards. Without a connection there are none, and no value is coloured. */
export class PerformanceStandardsManager {
  performanceStandards: readonly PerformanceStandardModel[] = []

  constructor() {
    observeFields(this)
  }

  setPerformanceStandards(standards: readonly PerformanceStandardModel[]) {
    this.performanceStandards = standards
  }

  async fetchPerformanceStandards() {
    const standards = await readPerformanceStandards()
    if (standards) this.setPerformanceStandards(standards)
  }

  /** The first by description, when a form has several. */
  standardOf(formId: number | null) {
    return this.performanceStandards.find((standard) => standard.formId === formId)
  }
}

/** Nothing when they can't be had, and it never rejects: a form opens without colours too. */
export async function readPerformanceStandards() {
  try {
    return await askBehind(getPerformanceStandards)
  } catch (error) {
    logFailure('Something went wrong fetching performance standards', error)
    return null
  }
}

export async function getPerformanceStandards() {
  const reply = await IPerformanceStandardService.get({
    limit: -1,
    offset: -1,
    sortOrder: [{ name: 'description', dir: SortDirection.ASCENDING }],
  })
  return reply?.objects?.map(toModel) ?? []
}

function toModel(standard: PerformanceStandard): PerformanceStandardModel {
  return { ...standard, rules: mapRecord(standard.rules ?? {}, toRuleModel) }
}

function toRuleModel({ key, value }: PerformanceStandardRule): PerformanceStandardRuleModel {
  const { defaultResult, categoryResultMap, upperLimResultPairs }: Partial<typeof value> = value ?? {}
  return {
    key,
    value: {
      defaultResult: colourOf(defaultResult),
      categoryResultMap: mapRecord(categoryResultMap ?? {}, colourOf),
      upperLimResultPairs: Object.values(upperLimResultPairs ?? []).flatMap((band: ResultBand | null) =>
        band ? [{ ...band, result: colourOf(band.result) }] : [],
      ),
    },
  }
}

/** The server may write a label behind the colour: "#60D272:Ready". */
const colourOf = (result?: string | null) => result?.replace(/:.*/s, '') ?? ''

/** What is null is left out. */
const mapRecord = <Value, Result>(record: Record<string, Value | null>, change: (value: Value) => Result) =>
  Object.fromEntries(Object.entries(record).flatMap(([key, value]) => (value === null ? [] : [[key, change(value)]])))
