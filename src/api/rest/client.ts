/*
 * Turns a table of routes into an object of services whose functions send their requests with one
 * API version. `client` walks the table and has `operation` make a function of a route, while the
 * types take the names from the table and the answers from `CalledResources`.
 */
import { type Answer, operation, type Route, type Service } from '../operations'
import type { FormSummary, GroupAthletesReply, LoginResult } from '../records'
import { requestInVersion } from '../request'
import type { FormType, UserType } from './enumerations'

/** The operations that the app calls. */
interface CalledResources {
  AuthenticationService: {
    getAuthenticatedLoginUser: () => Answer<LoginResult>
  }
  FormSummariesService: {
    /** Version 6.13.5 knows no `incLinkedEntryOnly`. */
    getSummaryList: (formType: FormType, as: UserType, incLinkedEntryOnly?: boolean) => Answer<FormSummary[]>
  }
  GroupAthletesService: {
    /** The current group comes first. */
    getCurrentGroup: () => Answer<GroupAthletesReply>
    getGroup: (groupId: number) => Answer<GroupAthletesReply>
    getTopLevel: () => Answer<GroupAthletesReply>
    getAllGroups: (filter: string) => Answer<GroupAthletesReply>
  }
  /**
   * Shares the name `getGroup` with the service above but answers with a plain list, from
   * `/api/v3/groups/:groupId/parents`.
   */
  GroupsService: {
    /** The group's parents, the nearest first. */
    getGroup: (groupId: number) => Answer<{ id: number; name: string }[]>
  }
}

/**
 * Keyed by the table passed in, so a service that a version's table lacks is also missing from its
 * client's type.
 */
type Client<Resources> = {
  readonly [Name in keyof Resources]: Service<Name, keyof Resources[Name], CalledResources>
}

export function client<Resources extends Record<string, Record<string, Route>>>(
  apiVersion: string,
  resources: Resources,
): Client<Resources> {
  const request = requestInVersion(apiVersion)
  const services = Object.entries(resources).map(([name, routes]) => {
    const operations = Object.entries(routes).map(([key, route]) => [key, operation(request, route)])
    return [name, Object.fromEntries(operations)]
  })
  // `Object.fromEntries` is typed loosely here, so the compiler does not check that the built
  // object matches `Client<Resources>`.
  return Object.fromEntries(services)
}
