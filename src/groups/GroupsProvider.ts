import type { GroupAthlete, GroupRecord } from '@/api'
import { createHolder } from '@/state'

/** The group that a coach works with. Still to be built: there is none. */
interface Groups {
  currentGroup: GroupRecord | null
  /** Null until they are known. */
  athletesInCurrentGroup: readonly GroupAthlete[] | null
  /** By the id of the form that they are for. */
  defaultPerformanceStandards: Readonly<Record<string, number>>
  isRefreshingGroups: boolean
  getAthleteById: (id: number) => GroupAthlete | undefined
  getAthleteOrCoachById: (id: number) => GroupAthlete | undefined
}

const NO_GROUPS: Groups = {
  currentGroup: null,
  athletesInCurrentGroup: [],
  defaultPerformanceStandards: {},
  isRefreshingGroups: false,
  getAthleteById: () => undefined,
  getAthleteOrCoachById: () => undefined,
}

export const [GroupsProvider, useGroups] = createHolder({ outside: NO_GROUPS, create: () => NO_GROUPS })
