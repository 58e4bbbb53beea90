import type { EventValue, FormValues } from '../Event'

/** An open form's values as an entry takes them: its times, and the fields' values under the keys that they came with. */
export function splitFormValues(values: FormValues) {
  const { __startTime, __finishTime } = values
  const fieldValues: Record<string, EventValue> = {}
  for (const [key, value] of Object.entries(values)) {
    if (key === '__startTime' || key === '__finishTime') continue
    fieldValues[key] = value instanceof Date ? value.getTime() : value
  }
  return { startTime: new Date(__startTime), finishTime: new Date(__finishTime), fieldValues }
}
