/*
 * Defines an injury form that embeds linked treatments, and a runner that stands in for the engine
 * by filling the injury's summary of their methods. The summary holds one method per line, which
 * `methodsIn` splits into a list again.
 */
import type { CalculationRunner } from '@/forms/entry/open/FieldCalculator'

import { embedded, EVENT, field, form, section } from '../../site/data/formBuilder'

export const INJURY = 505
export const TREATMENT = 506
export const NAME = 'Name'
export const NOTE = 'Note'
export const TREATMENTS = 'Treatments'
/** Of all treatments that an injury links. */
export const ALL_METHODS = 'All Methods'
export const METHOD = 'Method'

export const injuryForms = [
  form(EVENT, INJURY, 'Injury', {}, [
    section('Injury', {}, [
      field('Single Line Text', NAME),
      field('Single Line Text', NOTE),
      embedded('FormRelatedEvent', TREATMENTS, { formId: TREATMENT, fieldNames: [METHOD] }),
      field('Related Event Summary', ALL_METHODS, {
        formId: TREATMENT,
        properties: { 'relatedevent-fieldname': METHOD, concatenate: 'True' },
      }),
    ]),
  ]),
  form(EVENT, TREATMENT, 'Treatment', { properties: { 'entry-mode': 'Linked Entry Only' } }, [
    section('Treatment', {}, [field('Single Line Text', METHOD)]),
  ]),
]

/** One in a line. */
export const methodsIn = (summary: string | null | undefined) => (summary || '').split('\n').filter(Boolean)

/** As the engine would. */
export const injuryRunner: CalculationRunner = {
  runCalculations(_, { value: { rows } }) {
    // Rows without a method, or with an empty one, add nothing: "Ice", "" and "Rest" give
    // "Ice\nRest".
    const methods = Object.values(rows).flatMap((cells) => cells[`Embedded.Event.${METHOD}`] || [])
    // Row 0 keeps its other cells, but its summary is always replaced, by an empty text once no
    // methods are left.
    return Promise.resolve({ value: { rows: { ...rows, 0: { ...rows[0], [ALL_METHODS]: methods.join('\n') } } } })
  },
  whenFinished: () => Promise.resolve(),
}
