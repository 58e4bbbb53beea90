import type { DatabaseSuggestions } from '@/api'

/** A record as lists show it. */
export type Suggestion = NonNullable<DatabaseSuggestions['suggestions']>[number]['value']

/** What a field holds of a record: its id and what it is called, with a "|" behind each. */
export const formatDatabaseEntryValue = (id: number, displayString: string) => `${id}|${displayString}|`

/** Not a number for a field that is empty. */
export const getEntryIdFromValue = (value: string) => Number.parseInt(value, 10)

export const getDisplayStringFromValue = (value: string) => value.split('|')[1] ?? ''
