import type { Arguments } from '../arguments.ts'
import type { Person } from '../data/people.ts'
import type { Organisation } from '../organisation.ts'
import type { Session } from '../sessions.ts'

/** One call of an operation. */
export interface Call {
  organisation: Organisation
  args: Arguments
  /** Signing in sets it and signing out empties it. */
  session: Session | undefined
  /** Writes a line for whoever runs the site. */
  log: (line: string) => void
}

export interface SignedInCall extends Call {
  session: Session
  person: Person
}

/** Operations by "service/operation". */
export type OpenOperations = Record<string, (call: Call) => unknown>
export type Operations = Record<string, (call: SignedInCall) => unknown>

/** A read of the REST family. */
export interface ResourceCall extends Pick<Call, 'organisation'> {
  person: Person
  query: Record<string, string>
  /** The parts of the path that differ from call to call. */
  parts: string[]
}
