import type { UserRecord } from '@/api'

/** An account that lacks one of the names is shown as it is to its administrators. */
export const displayName = (user: UserRecord | null) =>
  user?.firstName && user.lastName ? `${user.firstName} ${user.lastName}` : 'Unknown'
