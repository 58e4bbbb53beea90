/*
 * Searches an organisation's database records by form and text, finds one by id, or hands out the
 * whole list.
 */
import type { DatabaseSuggestions } from '../../src/api/records.ts'
import type { Operations } from './call.ts'

export const databaseOperations: Operations = {
  'userdefineddatabase/getSuggestions': ({ organisation, args }): DatabaseSuggestions => {
    const { limit, query = '' } = args.record('request')
    const words = String(query).toLowerCase()
    // Case is ignored on both sides, so "ABC" finds "abcd". A limit that isn't a number makes the
    // end of the slice undefined, which keeps everything found.
    const found = organisation.databaseRecords
      .filter(
        ({ formId, displayString }) => formId === args.number('formId') && displayString.toLowerCase().includes(words),
      )
      .slice(0, typeof limit === 'number' ? limit : undefined)
    return { suggestions: found.map(({ id, displayString }) => ({ value: { id, displayString } })) }
  },

  'userdefineddatabase/findById': ({ organisation, args }) =>
    organisation.databaseRecords.find(({ id }) => id === args.number('id')) ?? null,

  'userdefineddatabase/downloadAll': ({ organisation }) => organisation.databaseRecords,
}
