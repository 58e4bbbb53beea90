/*
 * Binds the shared favourites editor to dashboards: what is offered comes from the reports store,
 * while the chosen ids are read from and sent through the user store.
 */
import { observer } from 'mobx-react-lite'

import { useDashboards } from '@/reports'
import { useUser } from '@/session'

import { EditFavorites } from './editing/EditFavorites'

export const EditFavoriteDashboardsScreen = observer(() => {
  const [dashboards, user] = [useDashboards(), useUser()]
  const { allDashboards, failure, isRefreshing } = dashboards
  return (
    <EditFavorites
      kind="dashboards"
      list={{ failure, isRefreshing, refresh: () => dashboards.fetchDashboards() }}
      offered={allDashboards}
      searchScreen="EditFavouriteDashboard"
      server={{
        // Looked up at each call, since the editor reads again after a successful save.
        read: () => user.user?.favoriteDashboards,
        send: (ids, before) => user.setFavoriteDashboards(ids, before),
      }}
    />
  )
})
