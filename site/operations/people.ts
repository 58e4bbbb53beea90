/*
 * Gives user records by id, looking each one up through organisation.person for the caller; a list
 * keeps the order asked for.
 */
import type { UserRecord } from '../../src/api/records.ts'
import type { Operations } from './call.ts'

export const peopleOperations: Operations = {
  'person/getById': ({ organisation, args, person }): UserRecord => organisation.person(args.number('id'), person).user,

  'person/getAllCacheFirst': ({ organisation, args, person }): UserRecord[] =>
    args.numbers('ids').map((id) => organisation.person(id, person).user),
}
