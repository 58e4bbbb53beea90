/*
 * Plays a user who grants whatever is requested, except what is in `refusedPermissions`. Both
 * methods read the same set of granted permissions.
 */
import type { Permissions, RuntimePermission } from './contract'

export * from './contract'

export const grantedPermissions = new Set<RuntimePermission>()
/** What the user refuses when asked; everything else is granted. */
export const refusedPermissions = new Set<RuntimePermission>()

export const permissions: Permissions = {
  isGranted: async (permission) => grantedPermissions.has(permission),
  async request(...wanted) {
    for (const permission of wanted) if (!refusedPermissions.has(permission)) grantedPermissions.add(permission)
    // A refusal takes nothing back: what was granted before still counts.
    return wanted.every((permission) => grantedPermissions.has(permission))
  },
}
