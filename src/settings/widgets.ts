import type { PermissionName } from '@/api'
import { useUser } from '@/session'

interface WidgetViewers {
  permission?: PermissionName
  isForCoaches?: boolean
}

/** The widgets that the home screen can show, and who may see them. */
export const WIDGETS = {
  favoriteEvents: { permission: 'Enter Data' },
  kioskEvents: {},
  favoriteDashboards: { permission: 'Dashboards Read' },
  reports: { permission: 'Reports', isForCoaches: true },
  currentGroup: { permission: 'Groups', isForCoaches: true },
} satisfies Record<string, WidgetViewers>
const VIEWERS: Readonly<Record<string, WidgetViewers>> = WIDGETS

export type WidgetId = keyof typeof WIDGETS

export const DEFAULT_KIOSK_WIDGETS: readonly WidgetId[] = ['currentGroup', 'kioskEvents']

const DEFAULT_WIDGETS = {
  coach: ['currentGroup', 'favoriteDashboards', 'reports'],
  athlete: ['favoriteEvents', 'favoriteDashboards'],
} satisfies Record<string, WidgetId[]>

export const widgetsFor = (user: Pick<ReturnType<typeof useUser>, 'getRole' | 'hasPermission'>) => ({
  /** Whether the user may see the widget. */
  maySee: (id: string) => {
    const { permission, isForCoaches } = VIEWERS[id] ?? {}
    if (permission && !user.hasPermission(permission)) return false
    return user.getRole() === 'coach' || !isForCoaches
  },
  getDefaultWidgets: (): WidgetId[] => DEFAULT_WIDGETS[user.getRole()],
})

export const useWidgets = () => widgetsFor(useUser())
