/*
 * Lists dashboards grouped by category and narrowed by the search text. The store supplies the
 * categories, `sectionsOf` turns them into sections, and `ListFrame` deals with searching,
 * fetching, failures and being offline. Each time the screen comes into focus, the analytics get
 * the number of dashboards once it is known.
 */
import { useFocusEffect } from '@react-navigation/native'
import { observer } from 'mobx-react-lite'
import { useCallback, useMemo } from 'react'

import { screen } from '@/analytics'
import { Card, useSearchText } from '@/components'
import { matcherOf } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import { useTheme } from '@/theme'

import { useDashboards } from '../dashboards/DashboardsProvider'
import type { DashboardCategory, DashboardSummary } from '../dashboards/DashboardsStore'
import { ListFrame } from './ListFrame'

/** The dashboards of the site by category. */
export const DashboardListScreen = observer(() => {
  const store = useDashboards()
  const { allDashboards, dashboards, failure, isRefreshing } = store
  const search = useSearchText('DashboardList')
  const [text] = search

  // `null` as long as nothing has been fetched, but 0 for a site without dashboards, which is
  // reported. The search has no influence on it.
  const available = dashboards && allDashboards.length
  // The callback changes with the number alone, so typing in the search reports nothing, while a
  // list that arrives late is reported when it comes.
  useFocusEffect(
    useCallback(() => {
      if (available !== null) screen('DashboardListScreen', { dashboardsAvailable: available })
    }, [available]),
  )

  const sections = useMemo(() => sectionsOf(dashboards ?? [], text), [dashboards, text])

  return (
    <ListFrame
      failure={failure}
      hasAll={dashboards !== null}
      hasSome={Boolean(available)}
      isRefreshing={isRefreshing}
      name="dashboard-list"
      search={search}
      sections={sections}
      onRefresh={() => void store.fetchDashboards()}
      onRenew={() => void store.renewDashboards()}
    />
  )
})

/** A category whose name is searched shows all of its dashboards. */
function sectionsOf(categories: readonly DashboardCategory[], search: string) {
  // The ids are given before empty categories drop out, so a section keeps its own while somebody
  // types: if only the third of three matches, its id is still 3.
  const matches = matcherOf(search)
  return categories
    .map(({ name, dashboards }, index) => ({
      id: index + 1,
      title: name,
      data: dashboards.filter((dashboard) => matches(dashboard.name, name)),
      sectionToggleEnabled: true,
      renderSection: (dashboard: DashboardSummary) => <DashboardCard dashboard={dashboard} />,
    }))
    .filter(({ data }) => data.length > 0)
}

/**
 * The name has to go along with the id, because `DashboardViewScreen` refuses to show a dashboard
 * when either is empty.
 */
const DashboardCard = ({ dashboard: { id, name } }: { dashboard: DashboardSummary }) => {
  const { applyStyle } = useTheme()
  const navigation = useAppNavigation()
  return (
    <Card
      category="dashboard"
      style={applyStyle('mx-4 mb-2')}
      title={name}
      onPress={() => navigation.navigate('DashboardView', { id, dashboardName: name })}
    />
  )
}
