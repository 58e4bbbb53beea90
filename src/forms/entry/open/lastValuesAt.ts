import { type EventRecord, type EventValue, type FormViewModel, isEmpty, isList } from '@/forms/engine'

import { cellPath, type FormState } from '../values'

/**
 * Some fields of a new entry start with what the entry before it holds. Gives what they hold once the entry starts at
 * another time, by path, except for those that the user has touched by the time the server has answered.
 */
export async function lastValuesAt(
  start: Date,
  { viewModel, form }: { viewModel: FormViewModel; form: FormState },
  offset = 0,
): Promise<(readonly [path: string, value: EventValue])[]> {
  const { selectedForm, params } = viewModel
  const fields = selectedForm.formFields.filter(({ defaultsToLastKnownValue }) => defaultsToLastKnownValue)
  if (fields.length === 0) return []

  const valuesFrom = (lastEvent: EventRecord | null, athlete?: number) =>
    fields.flatMap((field) => {
      const key = field.safeName
      const path = athlete === undefined ? key : cellPath(key, athlete)
      if (form.isTouched(path)) return []
      const held = form.valueAt(path)
      const last = lastEvent?.values[field.name]
      // Whoever has no earlier entry starts with the form's defaults, as when a group's form opens.
      const isFirst = athlete !== undefined && !lastEvent
      if (isEmpty(last) && !isFirst) return [[path, isList(held) ? held.map(() => '') : ''] as const]
      if (!isList(held)) return [[path, viewModel.getInitialFieldValue({ field, lastEvent })] as const]
      // What was typed beside this column stays on the screen. An athlete's further rows show as the table grows.
      const rowCount = athlete !== undefined && isList(last) ? Math.max(held.length, last.length) : held.length
      const cells = Array.from({ length: rowCount }, (_, index) =>
        viewModel.getInitialFieldValue({ field, index, lastEvent }),
      )
      return [[path, cells] as const]
    })

  const unixTime = start.getTime()
  const { userId, userIds, isGroupEntry } = params
  if (!isGroupEntry || !userIds) {
    return valuesFrom(await selectedForm.getPreviousEvent({ unixTime, userId, offset }))
  }
  const lastEvents = await selectedForm.getPreviousMultipleEvents({ unixTime, userIds, offset })
  return userIds.flatMap((id, athlete) => valuesFrom(lastEvents.find((event) => event?.userId === id) ?? null, athlete))
}
