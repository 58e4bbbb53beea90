import { useFocusEffect } from '@react-navigation/native'
import { observer } from 'mobx-react-lite'
import { useCallback, useMemo } from 'react'

import { screen } from '@/analytics'
import type { SavedReportName } from '@/api'
import {
  OnlyOnline,
  AnimatedSectionList,
  Button,
  Card,
  Column,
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

import { useReports } from '../ReportsProvider'

/** The user's reports, and the way to a new one. */
export const ReportListScreen = observer(() => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { isOfflineMode } = useOffline()
  const reports = useReports()
  const [search, searchFor] = useSearchText('ReportsList')
  useListView(reports)

  const { savedReports, frontPageReports, failure, isRefreshing } = reports
  const sections = useMemo(
    () => [
      sectionOf(1, t('screens.report-list.saved-reports'), savedReports, search),
      sectionOf(2, t('screens.report-list.front-page-reports'), frontPageReports, search),
    ],
    [frontPageReports, savedReports, search, t],
  )
  const refresh = () => void reports.fetchReports()

  if (isOfflineMode) {
    return (
      <ScreenContainer collapsible screenName={t('screens.report-list.title')}>
        <OnlyOnline
          subtitle={t('screens.report-list.must-be-online-to-view')}
          title={t('screens.report-list.no-internet')}
        />
      </ScreenContainer>
    )
  }
  return (
    <ScreenContainer
      collapsible
      screenName={t('screens.report-list.title')}
      subHeader={
        reports.reports?.length ? (
          <SearchBar
            handleClear={() => searchFor('')}
            handleSearch={refresh}
            placeholder={t('screens.report-list.search')}
            value={search}
            onChangeText={searchFor}
          />
        ) : undefined
      }
    >
      <AnimatedSectionList
        // The titles of the two lists stay.
        ListFooterComponent={
          sections.every(({ data }) => data.length === 0) ? (
            <EmptyList
              search={search}
              text={savedReports && frontPageReports && !failure ? t('screens.report-list.empty') : undefined}
            />
          ) : undefined
        }
        ListHeaderComponent={failure ? <FailedFetch failure={failure} onTryAgain={refresh} /> : undefined}
        refreshText={t('screens.report-list.refreshing')}
        refreshing={isRefreshing}
        scrollEnabled={!isRefreshing}
        sections={sections}
        onRefresh={refresh}
      />
      <Column style={applyStyle('px-4 py-3')}>
        <Button onPress={() => navigation.navigate('CreateReportAthlete')}>
          {t('screens.report-list.new-report')}
        </Button>
      </Column>
    </ScreenContainer>
  )
})

const NO_REPORTS: readonly SavedReportName[] = []

function sectionOf(id: number, title: string, reports: readonly SavedReportName[] | null, search: string) {
  const matches = matcherOf(search)
  return {
    id,
    title,
    data: (reports ?? NO_REPORTS).filter(({ name }) => matches(name)),
    sectionToggleEnabled: true,
    renderSection: (report: SavedReportName) => <ReportCard report={report} />,
  }
}

const ReportCard = ({ report: { id, name } }: { report: SavedReportName }) => {
  const { applyStyle } = useTheme()
  const navigation = useAppNavigation()
  return (
    <Card
      category="report"
      style={applyStyle('mx-4 mb-2')}
      title={name}
      onPress={() => navigation.navigate('ReportView', { id, name })}
    />
  )
}

/** Tells the analytics how many reports somebody sees, as soon as they are known. */
function useListView({ reports, savedReports, frontPageReports }: ReturnType<typeof useReports>) {
  const reportsSaved = savedReports?.length ?? null
  const reportsAvailable = frontPageReports && reports ? reports.length : null
  useFocusEffect(
    useCallback(() => {
      if (reportsSaved !== null && reportsAvailable !== null)
        screen('ReportListScreen', { reportsAvailable, reportsSaved })
    }, [reportsAvailable, reportsSaved]),
  )
}
