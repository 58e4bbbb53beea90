import {
  appFailure,
  type DatabaseRecord,
  type FormSchema,
  FormType,
  IFormService,
  IUserDefinedDatabaseService,
} from '@/api'
import { matcherOf } from '@/i18n'
import { askServer, type Connection, type OfflineForms } from '@/offline'

import type { Suggestion } from './databaseValue'

/** Where the records of a database come from. */
export interface DatabaseSource {
  getSchema: () => Promise<FormSchema | null | undefined>
  /** Those whose text holds the query, as many as the limit at most. */
  suggest: (query: string, limit: number) => Promise<readonly Suggestion[]>
  findRecord: (id: number) => Promise<DatabaseRecord | null | undefined>
}

export const serverDatabase = (databaseId: number, connection: Connection): DatabaseSource => ({
  getSchema: () => askServer(connection, IFormService.getById(FormType.DATABASE, databaseId)),
  async suggest(query, limit) {
    const request = { limit, query, offset: null }
    const reply = await askServer(connection, IUserDefinedDatabaseService.getSuggestions(request, databaseId))
    return (reply?.suggestions ?? []).map(({ value }) => value)
  },
  findRecord: (id) => askServer(connection, IUserDefinedDatabaseService.findById(id)),
})

/** The copy on this device. A database that was never downloaded has no schema and no records. */
export const keptDatabase = (
  databaseId: number,
  copies: Pick<OfflineForms, 'getDatabaseById' | 'getDatabaseRecordById'>,
): DatabaseSource => ({
  async getSchema() {
    const schema = copies.getDatabaseById(databaseId)?.schema
    return schema ? JSON.parse(schema) : null
  },
  async suggest(query, limit) {
    const matches = matcherOf(query)
    return (copies.getDatabaseById(databaseId)?.suggestions ?? [])
      .map(({ value }) => value)
      .filter(({ displayString }) => matches(displayString))
      .slice(0, limit)
  },
  async findRecord(id) {
    const record = copies.getDatabaseRecordById(databaseId, id)
    // It may have been found while there was a connection.
    if (!record) throw appFailure('NetworkException', { message: 'The device has no copy of this record' })
    return record
  },
})

/** Asks one source or the other, whichever counts at that moment: the connection may go while a form is filled in. */
export function eitherSource(kept: DatabaseSource, server: DatabaseSource, isKept: () => boolean): DatabaseSource {
  const current = () => (isKept() ? kept : server)
  return {
    getSchema: () => current().getSchema(),
    suggest: (query, limit) => current().suggest(query, limit),
    findRecord: (id) => current().findRecord(id),
  }
}
