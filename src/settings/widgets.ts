import type { PermissionName } from '@/api'
import { useUser } from '@/session'

/** The widgets that the home screen can show. */
export const WIDGETS = {
  favoriteEvents: 'favoriteEvents',
  kioskEvents: 'kioskEvents',
  favoriteDashboards: 'favoriteDashboards',
  reports: 'reports',
  currentGroup: 'currentGroup',
} as const

export type WidgetId = keyof typeof WIDGETS

export const DEFAULT_KIOSK_WIDGETS: readonly WidgetId[] = ['currentGroup', 'kioskEvents']

const DEFAULT_WIDGETS = {
  coach: ['currentGroup', 'favoriteDashboards', 'reports'],
  athlete: ['favoriteEvents', 'favoriteDashboards'],
} satisfies Record<string, WidgetId[]>

const NEEDED_PERMISSIONS: Readonly<Record<string, PermissionName>> = {
  currentGroup: 'Groups',
  favoriteDashboards: 'Dashboards Read',
  favoriteEvents: 'Enter Data',
  reports: 'Reports',
} satisfies Partial<Record<WidgetId, PermissionName>>

const COACH_WIDGETS = new Set<string>([WIDGETS.currentGroup, WIDGETS.reports])

export const widgetsFor = (user: Pick<ReturnType<typeof useUser>, 'userTypeCheck' | 'hasPermission'>) => ({
  /** Whether the user may see the widget. */
  filterUserWidgets: (id: string) => {
    const permission = NEEDED_PERMISSIONS[id]
    if (permission && !user.hasPermission(permission)) return false
    return user.userTypeCheck() === 'coach' || !COACH_WIDGETS.has(id)
  },
  getDefaultWidgets: (): WidgetId[] => DEFAULT_WIDGETS[user.userTypeCheck()],
})

export const useWidgets = () => widgetsFor(useUser())
