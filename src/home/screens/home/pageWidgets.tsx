/*
 * Supplies the home widgets for favourite dashboards and for reports, neither of which has rows
 * offline. Both hooks take the same path: they ask a store for its list, renew it through
 * `useFresh`, and leave the rows empty while offline or refreshing, so that `withoutRows` says
 * why.
 */
import type { SavedReportName } from '@/api'
import { Card, OnlyOnline } from '@/components'
import { useAppNavigation } from '@/navigation'
import { useFresh, useOffline } from '@/offline'
import { type DashboardSummary, useDashboards, useReports } from '@/reports'

import { isAwaited, NoRows, RowFrame, type WidgetContent } from './WidgetContent'

/**
 * Runs even if the widget isn't chosen, because React needs the same hooks in the same order on
 * each render. `isShown` tells the store so, and holds back the renewal below.
 */
export function useFavoriteDashboards(isShown: boolean): WidgetContent<DashboardSummary> {
  const navigation = useAppNavigation()
  const { isOfflineMode } = useOffline()
  const store = useDashboards({ isShown })
  useFresh(() => void (isShown && store.renewDashboards()))
  const { dashboards, failure, favoriteDashboards, isRefreshing } = store
  // `null` means that the server hasn't answered; an empty array is an answer, and leads to the
  // empty message instead of a longer wait.
  const list = { failure, isKnown: dashboards !== null, isRefreshing }
  return {
    title: 'screens.home.widgets.favorite-dashboards',
    isAwaited: !isOfflineMode && isAwaited(list),
    rows: isOfflineMode || isRefreshing ? [] : favoriteDashboards,
    renderRow: ({ id, name, mainCategory }) => (
      <RowFrame>
        <Card
          category="dashboard"
          subtitle={mainCategory}
          title={name}
          onPress={() => navigation.navigate('DashboardView', { id, dashboardName: name })}
        />
      </RowFrame>
    ),
    withoutRows: isOfflineMode ? (
      <OnlyOnline isRow />
    ) : (
      <NoRows
        list={list}
        text="screens.home.widgets.favorite-dashboards.empty-message"
        onAdd={() => navigation.navigate('EditFavoriteDashboards')}
        onTryAgain={() => store.fetchDashboards()}
      />
    ),
  }
}

export function useReportNames(isShown: boolean): WidgetContent<SavedReportName> {
  const navigation = useAppNavigation()
  const { isOfflineMode } = useOffline()
  const store = useReports({ isShown })
  useFresh(() => void (isShown && store.renewReports()))
  const { failure, isRefreshing, reports } = store
  const list = { failure, isKnown: reports !== null, isRefreshing }
  // Unlike the dashboards, reports give `NoRows` no `onAdd`, so the empty message leads nowhere
  // when pressed.
  return {
    title: 'screens.home.widgets.reports',
    isAwaited: !isOfflineMode && isAwaited(list),
    rows: isOfflineMode || isRefreshing ? [] : (reports ?? []),
    renderRow: ({ id, name }) => (
      <RowFrame>
        <Card category="report" title={name} onPress={() => navigation.navigate('ReportView', { id, name })} />
      </RowFrame>
    ),
    withoutRows: isOfflineMode ? (
      <OnlyOnline isRow />
    ) : (
      <NoRows list={list} text="screens.home.widgets.reports.empty-message" onTryAgain={() => store.fetchReports()} />
    ),
  }
}
