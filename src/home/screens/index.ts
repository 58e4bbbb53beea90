/*
 * Maps the three editing screens of the home area to their route names, each behind a function
 * returning the component, and exports `HomeScreen` separately.
 */
import type { ScreenRegistry } from '@/navigation'

import { EditFavoriteDashboardsScreen } from './EditFavoriteDashboardsScreen'
import { EditFavoriteEventsScreen } from './EditFavoriteEventsScreen'
import { EditWidgetsScreen } from './EditWidgetsScreen'

export const HomeScreens = {
  EditFavoriteEvents: () => EditFavoriteEventsScreen,
  EditFavoriteDashboards: () => EditFavoriteDashboardsScreen,
  EditWidgets: () => EditWidgetsScreen,
} satisfies ScreenRegistry

export { HomeScreen } from './HomeScreen'
