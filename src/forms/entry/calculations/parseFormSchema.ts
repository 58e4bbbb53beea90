import type { FormSchema } from '@/api'
import { escapedName, type FormViewModel } from '@/forms/engine'

type FormParts = Pick<FormViewModel, 'selectedForm' | 'enteredByFieldNames' | 'rawFormOriginalSchema' | 'draftEvent'>

/**
 * The form as the engine gets it. A field may show who entered the last row of a table; while nobody has, its name is
 * taken out of every formula.
 */
export function parseFormSchema({
  selectedForm,
  enteredByFieldNames,
  rawFormOriginalSchema,
  draftEvent,
}: FormParts): FormSchema {
  const unknownAuthors = selectedForm.formFields.filter(({ properties }) => {
    const { equation, 'equation-aggregate': aggregate } = properties
    if (!equation || aggregate !== 'lastvalue' || !enteredByFieldNames.includes(escapedName(equation))) return false
    const authors = draftEvent.values[equation]
    return Array.isArray(authors) && !authors.at(-1)
  })
  if (unknownAuthors.length === 0) return rawFormOriginalSchema

  return JSON.parse(JSON.stringify(rawFormOriginalSchema), (key, value: unknown) =>
    key === 'equation' && typeof value === 'string'
      ? unknownAuthors.reduce((equation, { name }) => equation.replaceAll(name, ''), value)
      : value,
  )
}
