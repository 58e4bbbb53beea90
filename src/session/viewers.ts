import type { PermissionName } from '@/api'

import type { UserStore } from './UserStore'

interface Viewers {
  /** Any of these is enough. */
  permissions: readonly PermissionName[]
  /** Whom tabs and Home offer it. Without a role everybody; others may come there by a link. */
  role?: 'athlete' | 'coach'
}

/** The parts of the app that not everybody may see. */
const VIEWERS = {
  activity: { permissions: ['Athlete History', 'Recent Entries'], role: 'athlete' },
  dashboards: { permissions: ['Dashboards Read'] },
  dataEntry: { permissions: ['Enter Data'] },
  groups: { permissions: ['Groups'], role: 'coach' },
  reports: { permissions: ['Reports'], role: 'coach' },
} satisfies Record<string, Viewers>

export type GuardedPart = keyof typeof VIEWERS
export type Viewer = Pick<UserStore, 'getRole' | 'hasPermission'>

export const maySee = (user: Pick<Viewer, 'hasPermission'>, part: GuardedPart) =>
  VIEWERS[part].permissions.some((name) => user.hasPermission(name))

/** Whether tabs and Home lead this user there. */
export function isOffered(user: Viewer, part: GuardedPart) {
  const { role }: Viewers = VIEWERS[part]
  return maySee(user, part) && (!role || role === user.getRole())
}
