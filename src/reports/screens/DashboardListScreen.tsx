import { useFocusEffect } from '@react-navigation/native'
import { observer } from 'mobx-react-lite'
import { useCallback, useMemo } from 'react'

import { screen } from '@/analytics'
import {
  OnlyOnline,
  AnimatedSectionList,
  Card,
  EmptyList,
  FailedFetch,
  ScreenContainer,
  SearchBar,
  useSearchText,
} from '@/components'
import { matcherOf, useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import { useOffline } from '@/offline'
import { useTheme } from '@/theme'

import { useDashboards } from '../dashboards/DashboardsProvider'
import type { DashboardCategory, DashboardSummary } from '../dashboards/DashboardsStore'

/** The dashboards of the site by category. */
export const DashboardListScreen = observer(() => {
  const { t } = useTranslation()
  const { isOfflineMode } = useOffline()
  const store = useDashboards()
  const { allDashboards, dashboards, failure, isRefreshing } = store
  const [search, searchFor] = useSearchText('DashboardList')

  const available = dashboards && allDashboards.length
  useFocusEffect(
    useCallback(() => {
      if (available !== null) screen('DashboardListScreen', { dashboardsAvailable: available })
    }, [available]),
  )

  const sections = useMemo(() => sectionsOf(dashboards ?? [], search), [dashboards, search])
  const refresh = () => void store.fetchDashboards()

  return (
    <ScreenContainer
      collapsible
      screenName={t('screens.dashboard-list.title')}
      subHeader={
        available && !isOfflineMode ? (
          <SearchBar
            handleClear={() => searchFor('')}
            handleSearch={refresh}
            placeholder={t('screens.dashboard-list.search')}
            value={search}
            onChangeText={searchFor}
          />
        ) : undefined
      }
    >
      {isOfflineMode ? (
        <OnlyOnline
          subtitle={t('screens.dashboard-list.must-be-online-to-view')}
          title={t('screens.dashboard-list.no-internet')}
        />
      ) : (
        <AnimatedSectionList
          ListEmptyComponent={
            isRefreshing || failure ? undefined : <EmptyList search={search} text={t('screens.dashboard-list.empty')} />
          }
          ListHeaderComponent={failure ? <FailedFetch failure={failure} onTryAgain={refresh} /> : undefined}
          refreshText={t('screens.dashboard-list.refreshing')}
          refreshing={isRefreshing}
          scrollEnabled={!isRefreshing}
          sections={sections}
          testID="dashboard-list"
          onRefresh={refresh}
        />
      )}
    </ScreenContainer>
  )
})

/** A category whose name is searched shows all of its dashboards. */
function sectionsOf(categories: readonly DashboardCategory[], search: string) {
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
