/*
 * Handles what people do with their own account: passwords, details, favourites, devices and
 * terms. Each operation name maps to a handler that reads its arguments by type and works on the
 * calling person, whose object is changed in place. Where there is something to check, the checks
 * come before the first change, so a refused call leaves the person as before.
 */
import type { UserRecord } from '../../src/api/records.ts'
import type { Person } from '../data/people.ts'
import { unmetConditions } from '../data/passwordPolicy.ts'
import { loginException, noAccess, RpcException } from '../refusals.ts'
import type { Operations } from './call.ts'

const requirePassword = (person: Person, password: string) => {
  if (password !== person.password) throw loginException('Username or password incorrect')
}

/**
 * The user id comes with the request and must be the caller's own. The reply is the whole updated
 * record, since Object.assign returns its target.
 */
const changeFavorites = (person: Person, userId: number, changes: Partial<UserRecord>): UserRecord => {
  if (userId !== person.user.id) throw noAccess('favourites of others')
  return Object.assign(person.user, changes)
}

/** What people do with their own account. */
export const accountOperations: Operations = {
  'user/ping': () => null,

  'user/confirmPassword': ({ args, person }) => {
    requirePassword(person, args.text('password'))
    return true
  },

  'membership/updateAccountDetails': ({ args, person }) => {
    requirePassword(person, args.text('currentPassword'))
    // The password is kept on the person, outside the user record. Taking it out here keeps it
    // from being merged into that record and sent back in the reply.
    const { password, id, ...changes } = args.record('saved')
    if (id !== person.user.id) throw noAccess('accounts of others')
    if (typeof password === 'string') {
      // Only the first unmet condition is reported. Without a new password in the record, the old
      // one stays.
      const [unmet] = unmetConditions(password, person.password)
      if (unmet !== undefined) throw new RpcException('PasswordPolicyException', `The password must: ${unmet}`)
      person.password = password
    }
    return Object.assign(person.user, changes)
  },

  'user/registerDevice': ({ organisation, args, person }) =>
    organisation.accounts.registerDevice(args.text('deviceId'), person),

  'user/updateTimezoneForCurrentUser': ({ args }) => args.text('newTimezone') !== '',

  'user/setFavoriteEventsForUser': ({ args, person }) =>
    changeFavorites(person, args.number('userId'), { favoriteEvents: args.numbers('eventIds') }),

  'user/setFavoriteDashboardsForUser': ({ args, person }) =>
    changeFavorites(person, args.number('userId'), { favoriteDashboards: args.numbers('dashboardIds') }),

  'user/getAcceptedTermsDocsForCurrentUser': ({ organisation, person }) =>
    Object.fromEntries(
      organisation.data.termsDocuments
        .filter(({ id }) => !person.pendingTerms.includes(id))
        .map((document) => [document.id, document]),
    ),

  'user/rejectSelectedTermsDocumentsForCurrentUser': ({ args, person }) => {
    // The set keeps a document rejected twice from being listed twice: [1] and [1, 2] give [1, 2].
    // Documents listed here are left out of the accepted ones above.
    person.pendingTerms = [...new Set([...person.pendingTerms, ...args.numbers('termsDocumentIds')])]
    return null
  },

  'snsappendpoint/registerDevice': () => null,
}
