import { EVENT, PROFILE } from './data/formBuilder.ts'
import type { Person } from './data/people.ts'
import type { Call } from './operations/call.ts'
import { formSummaries } from './operations/forms.ts'
import { loginResult } from './operations/signIn.ts'
import { ResourceError } from './refusals.ts'
import type { SiteRequest } from './request.ts'

interface ResourceCall extends Pick<Call, 'organisation'> {
  person: Person
  query: Record<string, string>
  /** The parts of the path that differ from call to call. */
  parts: string[]
}

const FORM_TYPES: Record<string, number> = { EVENT, PROFILE }

const ROLES: Record<string, Person['role'][]> = {
  ADMIN: ['administrator'],
  COACH: ['coach', 'administrator'],
  ATHLETE: ['athlete'],
  GENERAL: ['athlete', 'coach', 'administrator'],
}

const formList = ({ organisation, person, query, parts: [type = ''] }: ResourceCall) => {
  const formType = FORM_TYPES[type]
  if (formType === undefined) throw new ResourceError(404, 'valueNotSupported', `There are no forms of type ${type}`)
  if (!ROLES[query['as'] ?? '']?.includes(person.role)) {
    throw new ResourceError(403, 'unauthorizedAccess', `You can't ask for forms as ${query['as']}`)
  }
  return formSummaries(organisation, formType, person)
}

const resources: [path: RegExp, read: (call: ResourceCall) => unknown][] = [
  [/^auth\/loggedInUser$/, ({ person }) => loginResult(person, [])],
  [/^forms\/summaries\/(\w+)$/, formList],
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
