import type { Form } from '../data/formBuilder.ts'
import type { Person } from '../data/people.ts'
import type { Organisation } from '../organisation.ts'
import type { Operations } from './call.ts'

/** The forms of one kind that a person may open, as the lists show them: those for linked entries alone only if asked. */
export const formSummaries = (
  { forms }: Organisation,
  type: number,
  person: Person,
  withLinked = true,
): Form['summary'][] =>
  forms
    .filter((form) => form.type === type && (person.role !== 'athlete' || !form.staffOnly))
    .filter(({ schema }) => withLinked || schema.properties['entry-mode'] !== 'Linked Entry Only')
    .map(({ summary, readOnlyForAthletes = false }) =>
      Object.assign({}, summary, { isReadOnly: person.role === 'athlete' && readOnlyForAthletes }),
    )

export const formOperations: Operations = {
  'form/getSummaryList': ({ organisation, args, person }) =>
    formSummaries(organisation, args.number('formType'), person),

  'form/getById': ({ organisation, args, person }) =>
    organisation.form(args.number('formType'), args.number('formId'), person).schema,
}
