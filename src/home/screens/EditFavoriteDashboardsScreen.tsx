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
      save={(ids) => user.setFavoriteDashboards(ids)}
      saved={user.user?.favoriteDashboards}
      searchScreen="EditFavouriteDashboard"
    />
  )
})
