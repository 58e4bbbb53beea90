import type { AggregateData } from './aggregateData.ts'
import { CalculationPlan, type Problems } from './calculationPlan.ts'
import type { Rows } from './cells.ts'
import type { FormSchema } from './fields.ts'
import type { Person } from './person.ts'
import { asWritten, type Times } from './scope.ts'
import { Moment } from './times.ts'

/** An entry as the app hands it over. What isn't calculated goes back as it came. */
interface EntryValue {
  rows?: Rows
  /** Milliseconds, as numbers or texts. */
  startTime?: string | number
  finishTime?: string | number
  enteredOnTime?: string | number
}

/** JSON texts. The application and the signed-in user are part of the contract, and no calculation needs them. */
type Inputs = [
  application: string,
  currentUser: string,
  userEventIsAbout: string,
  eventForm: string,
  eventToReCalc: string,
  aggregateData: string,
]

/** Works out the calculated fields of entries. The form that is open is read once, not at every key. */
export class JSCalculatorHelper {
  /** By the field's name, why the last calculation left it empty. */
  problems: Problems = {}

  /** The entry's value with its calculated fields filled, as JSON. */
  simpleHistorylessCalculate(...inputs: Inputs): string {
    return this.calculate(inputs, ({ rows = {}, startTime, finishTime }) =>
      asWritten(rows, timeOf(startTime), timeOf(finishTime)),
    )
  }

  /** A profile has no day of its own: it tells how things are now. */
  simpleHistorylessProfileCalculate(...inputs: Inputs): string {
    return this.calculate(inputs, () => ({ start: new Moment(), finish: new Moment() }))
  }

  private calculate(
    [, , aboutText, formText, entryText, aggregateText]: Inputs,
    timesOf: (entry: EntryValue) => Times,
  ) {
    const entry = parse<EntryValue>(entryText)
    const person = parse<Person>(aboutText)
    const plan = planFor(formText)
    this.problems = plan.fill((entry.rows ??= {}), timesOf(entry), {
      enteredOn: timeOf(entry.enteredOnTime),
      person,
      earlier: parse<AggregateData>(aggregateText)[String(person.id)],
    })
    return JSON.stringify(entry)
  }
}

const timeOf = (milliseconds: string | number | undefined) => new Moment(Number(milliseconds) || Date.now())

let lastForm: { text: string; plan: CalculationPlan } | undefined

function planFor(text: string) {
  // Calculators are made anew for each call.
  if (lastForm?.text !== text) lastForm = { text, plan: new CalculationPlan(parse<FormSchema>(text)) }
  return lastForm.plan
}

/** The app's own records: their shapes are part of the contract. */
// oxlint-disable-next-line typescript/no-unsafe-type-assertion, typescript/no-unnecessary-type-parameters
const parse = <Shape>(text: string): Shape => (JSON.parse(text) ?? {}) as Shape
