import { FormType } from '../src/api/enumerations.ts'
import { injuryCodes } from './data/injuryCodes.ts'
import type { Person } from './data/people.ts'
import { groupResources } from './groupResources.ts'
import type { Call, ResourceCall } from './operations/call.ts'
import { formSummaries } from './operations/forms.ts'
import { loginResult } from './operations/signIn.ts'
import { ResourceError } from './refusals.ts'
import type { SiteRequest } from './request.ts'

const ROLES: Record<string, Person['role'][]> = {
  ADMIN: ['administrator'],
  COACH: ['coach', 'administrator'],
  ATHLETE: ['athlete'],
  GENERAL: ['athlete', 'coach', 'administrator'],
}

const formList = ({ organisation, person, query, parts: [type = ''] }: ResourceCall) => {
  if (type !== 'EVENT' && type !== 'PROFILE')
    throw new ResourceError(404, 'valueNotSupported', `There are no forms of type ${type}`)
  if (!ROLES[query['as'] ?? '']?.includes(person.role)) {
    throw new ResourceError(403, 'unauthorizedAccess', `You can't ask for forms as ${query['as']}`)
  }
  const withLinked = query['incLinkedEntryOnly'] !== 'false'
  return formSummaries(organisation, FormType[type], person, withLinked)
}

const resources: [path: RegExp, read: (call: ResourceCall) => unknown][] = [
  [/^auth\/loggedInUser$/, ({ person }) => loginResult(person, [])],
  [/^forms\/summaries\/(\w+)$/, formList],
  [/^forms\/osiics$/, () => injuryCodes],
  ...groupResources,
]

/** The value of a resource of the REST family; a refusal is thrown. */
export const answerResource = ({ organisation, session }: Omit<Call, 'args'>, request: SiteRequest, path: string) => {
  if (!session) throw new ResourceError(401, 'notLoggedIn', 'You are not logged in')
  if (session.pending.length > 0) throw new ResourceError(403, 'incompleteLogin', 'The sign-in has steps left')
  for (const [pattern, read] of resources) {
    const match = request.method === 'GET' ? pattern.exec(path) : null
    if (match) return read({ organisation, person: session.person, query: request.query, parts: match.slice(1) })
  }
  throw new ResourceError(404, 'endpointNotFound', `There is no resource ${request.method} ${path}`)
}
