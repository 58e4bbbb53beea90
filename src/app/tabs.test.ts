/*
 * Checks which tabs a user gets, and in what order, for combinations of role, permissions, kiosk
 * mode and the setting that puts athletes first.
 */
import type { PermissionName } from '@/api'

import { tabsFor } from './tabs'

const everything: PermissionName[] = ['Enter Data', 'Dashboards Read', 'Reports', 'Athlete History']

// Role and permissions both count: the athlete holds 'Reports' and still gets no ReportList, and
// the coach with the same permissions gets no RecentActivity. The kiosk row has no permissions and
// asks for athletes first, yet expects FormList.
test.each`
  who                                   | type         | permissions           | isKiosk  | athletesFirst | tabs
  ${'a coach'}                          | ${'coach'}   | ${everything}         | ${false} | ${true}       | ${'Home AthleteSelection DashboardList ReportList Settings'}
  ${'a coach who picks the form first'} | ${'coach'}   | ${everything}         | ${false} | ${false}      | ${'Home FormList DashboardList ReportList Settings'}
  ${'a coach without rights'}           | ${'coach'}   | ${[]}                 | ${false} | ${true}       | ${'Home Settings'}
  ${'a kiosk'}                          | ${'coach'}   | ${[]}                 | ${true}  | ${true}       | ${'Home FormList Settings'}
  ${'an athlete'}                       | ${'athlete'} | ${everything}         | ${false} | ${true}       | ${'Home RecentActivity FormList DashboardList Settings'}
  ${'an athlete with few rights'}       | ${'athlete'} | ${['Recent Entries']} | ${false} | ${true}       | ${'Home RecentActivity Settings'}
`('$who gets $tabs', ({ type, permissions, isKiosk, athletesFirst, tabs }) => {
  const user = { hasPermission: (name: PermissionName) => permissions.includes(name), getRole: () => type }
  // Joined into one string, so a missing tab, an extra one and a wrong order all fail.
  expect(
    tabsFor(user, { isKiosk }, { athleteSelectionFirst: athletesFirst })
      .map((tab) => tab.name)
      .join(' '),
  ).toBe(tabs)
})
