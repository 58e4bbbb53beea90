import { type GuardedPart, isOffered, useUser, type Viewer } from '@/session'

/** The widgets that the home screen can show, each with the part of the app that it leads to. */
export const WIDGETS = {
  favoriteEvents: 'dataEntry',
  kioskEvents: null,
  favoriteDashboards: 'dashboards',
  reports: 'reports',
  currentGroup: 'groups',
} satisfies Record<string, GuardedPart | null>
const PARTS: Readonly<Record<string, GuardedPart | null>> = WIDGETS

export type WidgetId = keyof typeof WIDGETS

export const DEFAULT_KIOSK_WIDGETS: readonly WidgetId[] = ['currentGroup', 'kioskEvents']

const DEFAULT_WIDGETS = {
  coach: ['currentGroup', 'favoriteDashboards', 'reports'],
  athlete: ['favoriteEvents', 'favoriteDashboards'],
} satisfies Record<string, WidgetId[]>

export const widgetsFor = (user: Viewer) => ({
  /** Whether the user may see the widget. */
  maySee: (id: string) => {
    const part = PARTS[id]
    return !part || isOffered(user, part)
  },
  getDefaultWidgets: (): WidgetId[] => DEFAULT_WIDGETS[user.getRole()],
})

export const useWidgets = () => widgetsFor(useUser())
