import { type Rows, writeCell } from './cells'
import { type Field, fieldsOf, type FormSchema } from './fields'
import { formulaParser } from './formula/parseFormula'
import { type Calculation, type Rule, RULES } from './rules'
import { entryScope, tableLengthsOf, type Times } from './scope'
import { Problem } from './values'

/** A form's calculated fields, made ready once: each comes after those that it depends on, wherever it stands. */
export class CalculationPlan {
  private readonly formName: string
  private readonly fields: readonly Field[]
  private readonly rules: ReadonlyMap<Field, Rule>
  private readonly reported = new Set<string>()

  constructor(schema: FormSchema) {
    this.formName = schema.name ?? ''
    this.fields = fieldsOf(schema)
    this.rules = inOrder(this.rulesOf(String(schema.id)))
  }

  /** Writes the results into the rows. A field that cannot be worked out is empty, and the others are right. */
  fill(rows: Rows, times: Times, known: Pick<Calculation, 'person' | 'earlier'>) {
    const lengths = tableLengthsOf(this.fields, rows)
    const scope = entryScope(rows, lengths, times)
    for (const [field, rule] of this.rules) {
      const rowCount = field.table === null ? 1 : (lengths.get(field.table) ?? 0)
      for (let index = 0; index < rowCount; index += 1) {
        const row = (rows[index] ??= {})
        try {
          const value = rule.value({ ...known, rows, scope: field.table === null ? scope : scope.at(index) })
          if (value !== undefined) writeCell(field, row, value)
        } catch (error) {
          this.report(field, error)
          writeCell(field, row, null)
        }
      }
    }
  }

  private rulesOf(id: string) {
    const form = { id, fields: this.fields, parse: formulaParser(this.fields) }
    return new Map(
      this.fields.flatMap((field) => {
        if (field.properties['deferred-calculation'] === 'No') return []
        const rule = ruleOrProblem(() => RULES.get(field.type)?.(field, form))
        return rule ? [[field, rule] as const] : []
      }),
    )
  }

  /** For whoever writes forms: the reason, without anything that was entered, and once only. */
  private report(field: Field, error: unknown) {
    const text = `"${field.name}" in "${this.formName}" stays empty: ${error instanceof Error ? error.message : 'it fails'}`
    if (this.reported.has(text)) return
    this.reported.add(text)
    console.warn(text)
  }
}

function ruleOrProblem(make: () => Rule | undefined): Rule | undefined {
  try {
    return make()
  } catch (error) {
    return failing(error)
  }
}

const failing = (error: unknown): Rule => ({
  fields: [],
  value() {
    throw error
  },
})

function inOrder(rules: ReadonlyMap<Field, Rule>) {
  const ordered = new Map<Field, Rule>()
  const circular = new Map<Field, Rule>()
  const visit = (field: Field, path: readonly Field[]) => {
    const rule = rules.get(field)
    if (!rule || ordered.has(field)) return
    const circle = path.includes(field) ? path.slice(path.indexOf(field)) : []
    for (const member of circle) {
      const names = [...circle, field].map(({ name }) => `"${name}"`)
      circular.set(member, failing(new Problem(`it depends on itself: ${names.join(', ')}`)))
    }
    if (circle.length > 0) return
    for (const needed of rule.fields) visit(needed, [...path, field])
    ordered.set(field, circular.get(field) ?? rule)
  }
  for (const field of rules.keys()) visit(field, [])
  return ordered
}
