import { Arguments, isRecord } from './arguments.ts'
import { accountOperations } from './operations/account.ts'
import type { Call, OpenOperations, Operations } from './operations/call.ts'
import { databaseOperations } from './operations/databases.ts'
import { eventOperations } from './operations/events.ts'
import { fileOperations } from './operations/files.ts'
import { formOperations } from './operations/forms.ts'
import { groupOperations } from './operations/groups.ts'
import { peopleOperations } from './operations/people.ts'
import { profileOperations } from './operations/profiles.ts'
import { reportOperations } from './operations/reports.ts'
import { signInOperations } from './operations/signIn.ts'
import { stepOperations } from './operations/steps.ts'
import { openTextOperations, textOperations } from './operations/texts.ts'
import { RpcException } from './refusals.ts'

const openOperations: OpenOperations = { ...openTextOperations, ...signInOperations }

const operations: Operations = {
  ...accountOperations,
  ...databaseOperations,
  ...eventOperations,
  ...fileOperations,
  ...formOperations,
  ...groupOperations,
  ...peopleOperations,
  ...profileOperations,
  ...reportOperations,
  ...textOperations,
}

/** Operations whose arguments stand in the path, below the family's own. */
const PATHS: [method: string, path: RegExp, operation: string][] = [
  ['GET', /^event\/(?<id>\d+)$/, 'event/findById'],
  ['GET', /^form\/summarylist\/(?<formType>\d+)$/, 'form/getSummaryList'],
  ['GET', /^form\/(?<formType>\d+)\/(?<formId>\d+)$/, 'form/getById'],
  ['GET', /^theme\/get\/(?<name>[^/]+)$/, 'theme/get'],
  ['GET', /^translation\/all$/, 'translation/getAll'],
  ['GET', /^translation\/form\/(?<formType>\d+)\/(?<formId>\d+)$/, 'translation/getForForm'],
  ['PATCH', /^user\/(?<userId>\d+)\/favorite-dashboards$/, 'user/setFavoriteDashboardsForUser'],
  ['PATCH', /^user\/(?<userId>\d+)\/favorite-events$/, 'user/setFavoriteEventsForUser'],
]

/** The "service/operation" that a request asks for, with the arguments of its path. */
export const findOperation = (
  method: string,
  path: string,
): { operation: string; pathValues: Record<string, string> } => {
  for (const [verb, pattern, operation] of PATHS) {
    const match = verb === method ? pattern.exec(path) : null
    if (match) return { operation, pathValues: { ...match.groups } }
  }
  // The same names can't be reached by another verb.
  const isCall = method === 'POST' && !PATHS.some(([, , operation]) => operation === path)
  return { operation: isCall ? path : `${method} ${path}`, pathValues: {} }
}

/** The value of an operation; a refusal is thrown. */
export const answerOperation = (call: Call, operation: string): unknown => {
  const open = openOperations[operation]
  if (open) return open(call)
  const signedIn = stepOperations[operation] ?? operations[operation]
  if (!signedIn) {
    call.log(`Unknown operation: ${operation}`)
    throw new RpcException('Exception', `unregistered server error type: there is no operation ${operation}`)
  }
  const { session } = call
  if (!session) throw new RpcException('NotLoggedInException', 'You are not logged in')
  if (session.pending.length > 0 && !stepOperations[operation]) {
    throw new RpcException('IncompleteLoginException', 'The sign-in has steps left')
  }
  return signedIn({ ...call, session, person: session.person })
}

export const callArguments = (pathValues: Record<string, string>, body: unknown) =>
  new Arguments({ ...(isRecord(body) ? body : {}), ...pathValues })
