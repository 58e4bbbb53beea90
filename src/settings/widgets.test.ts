/*
 * Checks which widgets a role and its permissions let a user see, in the order of `WIDGETS`.
 */
import type { PermissionName } from '@/api'

import { widgetsFor, WIDGETS } from './widgets'

// The athlete holds 'Groups' and 'Reports' but gets neither widget, so permissions alone don't
// decide. `kioskEvents` leads to no guarded part and needs none.
test.each([
  [
    'athlete',
    ['Groups', 'Dashboards Read', 'Enter Data', 'Reports'],
    ['favoriteEvents', 'kioskEvents', 'favoriteDashboards'],
  ],
  [
    'coach',
    ['Groups', 'Dashboards Read', 'Enter Data'],
    ['favoriteEvents', 'kioskEvents', 'favoriteDashboards', 'currentGroup'],
  ],
  ['coach', [], ['kioskEvents']],
] satisfies ['athlete' | 'coach', PermissionName[], string[]][])('%s with %j sees %j', (type, permissions, visible) => {
  const { maySee } = widgetsFor({
    getRole: () => type,
    hasPermission: (name) => permissions.some((held) => held === name),
  })
  expect(Object.keys(WIDGETS).filter(maySee)).toEqual(visible)
})
