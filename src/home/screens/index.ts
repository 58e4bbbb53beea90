import type { ScreenRegistry } from '@/navigation'

import { EditFavoriteDashboardsScreen } from './EditFavoriteDashboardsScreen'
import { EditFavoriteEventsScreen } from './EditFavoriteEventsScreen'
import { EditWidgetsScreen } from './EditWidgetsScreen'

export const HomeScreens: ScreenRegistry<'EditFavoriteEvents' | 'EditFavoriteDashboards' | 'EditWidgets'> = {
  EditFavoriteEvents: () => EditFavoriteEventsScreen,
  EditFavoriteDashboards: () => EditFavoriteDashboardsScreen,
  EditWidgets: () => EditWidgetsScreen,
}

export { HomeScreen } from './HomeScreen'
