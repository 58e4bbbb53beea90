import { type Rows, writeCell } from './cells.ts'
import { type Field, fieldsOf, type FormSchema } from './fields.ts'
import { formulaParser } from './formula/parseFormula.ts'
import { type Calculation, isHistory, type Rule, RULES } from './rules.ts'
import { entryScope, historyScope, type Times, timesIn } from './scope.ts'
import { Problem } from './values.ts'

/** By the field's name, why it stays empty. For whoever writes forms: nothing that was entered stands in it. */
export type Problems = Record<string, string>

type Known = Pick<Calculation, 'enteredOn' | 'person' | 'earlier'>

/** A form's calculated fields, made ready once: each comes after those that it depends on, wherever it stands. */
export class CalculationPlan {
  private readonly id: string
  private readonly name: string
  private readonly fields: readonly Field[]
  private readonly rules: ReadonlyMap<Field, Rule>
  private readonly reported = new Set<string>()

  constructor(schema: FormSchema) {
    this.id = String(schema.id)
    this.name = schema.name ?? ''
    this.fields = fieldsOf(schema)
    this.rules = inOrder(this.rulesOfFields())
  }

  /** Writes the results into the rows. A field that cannot be worked out is empty, and the others are right. */
  fill(rows: Rows, times: Times, known: Known): Problems {
    const entries = known.earlier?.events?.[this.id]
    return this.write([...this.rules], rows, times, { ...known, history: entries && historyScope(entries, times) })
  }

  /** What a server does once the entry is saved: the fields about the past tell of this entry, too. */
  fillHistory(rows: Rows, earlierEntries: readonly Rows[]): Problems {
    const times = timesIn(rows)
    const rules = [...this.rules].filter(([field]) => isHistory(field))
    const history = historyScope([...earlierEntries, rows], times)
    return this.write(rules, rows, times, { enteredOn: new Date(), person: {}, earlier: undefined, history })
  }

  private write(
    rules: readonly (readonly [Field, Rule])[],
    rows: Rows,
    times: Times,
    known: Omit<Calculation, 'rows' | 'scope'>,
  ) {
    const problems: Problems = {}
    const entry = entryScope(this.fields, rows, times)
    for (const [field, rule] of rules) {
      const scopes = entry.rowsOf({ fields: [field], times: false }) ?? [entry]
      for (const [index, scope] of scopes.entries()) {
        const row = (rows[index] ??= {})
        try {
          const value = rule.value({ ...known, rows, scope })
          if (value !== undefined) writeCell(field, row, value)
        } catch (error) {
          problems[field.name] = error instanceof Error ? error.message : 'it fails'
          writeCell(field, row, null)
        }
      }
    }
    this.report(problems)
    return problems
  }

  private rulesOfFields() {
    const form = { fields: this.fields, parse: formulaParser(this.fields) }
    return new Map(
      this.fields.flatMap((field) => {
        if (field.properties['deferred-calculation'] === 'No') return []
        const rule = ruleOrProblem(() => RULES.get(field.type)?.(field, form))
        return rule ? [[field, rule] as const] : []
      }),
    )
  }

  /** The log tells each once only. */
  private report(problems: Problems) {
    for (const [name, reason] of Object.entries(problems)) {
      const text = `"${name}" in "${this.name}" stays empty: ${reason}`
      if (!this.reported.has(text)) console.warn(text)
      this.reported.add(text)
    }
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
