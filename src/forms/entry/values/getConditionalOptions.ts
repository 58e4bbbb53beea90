import { type CellCoords, escapedName, type Field, type FormValues, isList, valueUnder } from '@/forms/engine'

import { asText } from './asText'

interface ConditionalQuestion {
  /** The field that decides. */
  targetField: Pick<Field, 'name' | 'options' | 'scores'> | undefined
  values: Readonly<Partial<FormValues>>
  /** By the deciding field's value, or by that value's score. */
  conditionals: Readonly<Record<string, readonly string[]>> | null
  isTable?: boolean | null | undefined
  coords?: CellCoords | undefined
}

/** The field whose value decides what a question offers; nothing for a question that always offers the same. */
export function decidingField(properties: Field['properties'], formFields: readonly Field[]) {
  const key = escapedName(properties['conditional-option'] ?? '')
  return key ? formFields.find(({ safeName }) => safeName === key) : undefined
}

/** What decides about a question now. A column follows a column of its own table by row, and a plain field as a whole. */
export function decidingAnswer({ targetField, values, isTable, coords }: Omit<ConditionalQuestion, 'conditionals'>) {
  const held = targetField && values[escapedName(targetField.name)]
  const rows = isTable ? coords && [coords.row, coords.subrow] : []
  return asText(rows?.reduce((part: unknown, row) => (isList(part) && row !== undefined ? part[row] : part), held))
}

/** The options that a question offers for what another field holds now. */
export function getConditionalOptions(question: ConditionalQuestion) {
  const { targetField, conditionals } = question
  if (!targetField?.options?.length || !conditionals) return undefined
  const value = decidingAnswer(question)
  if (!value) return undefined
  if (!targetField.scores?.length) return valueUnder(conditionals, value)
  const score = targetField.scores[targetField.options.indexOf(value)]
  return conditionals[Number.parseInt(score ?? '', 10)]
}
