/*
 * Lists saved and front page reports in two sections, with a button below that starts the wizard
 * for a new one. The reports store supplies both lists, `sectionOf` filters each by the search
 * text, and `ListFrame` deals with fetching, failures and being offline. The analytics get their
 * counts through `useListView`, apart from what is drawn.
 */
import { useFocusEffect } from '@react-navigation/native'
import { observer } from 'mobx-react-lite'
import { useCallback, useMemo } from 'react'

import { screen } from '@/analytics'
import type { SavedReportName } from '@/api'
import { Button, Card, Column, useSearchText } from '@/components'
import { matcherOf, useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import { useTheme } from '@/theme'

import { useReports } from '../ReportsProvider'
import { ListFrame } from './ListFrame'

/** The user's reports, and the way to a new one. */
export const ReportListScreen = observer(() => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const reports = useReports()
  const search = useSearchText('ReportsList')
  const [text] = search
  useListView(reports)

  const { savedReports, frontPageReports, failure, isRefreshing } = reports
  // Counted before the search, so the search bar doesn't vanish when a text matches nothing.
  const hasSome = Boolean(reports.reports?.length)
  // Without any report there are no sections at all, and only the text for an empty list remains.
  // With some, both titles stay even if a search empties one of them.
  const sections = useMemo(
    () =>
      hasSome
        ? [
            sectionOf(1, t('screens.report-list.saved-reports'), savedReports, text),
            sectionOf(2, t('screens.report-list.front-page-reports'), frontPageReports, text),
          ]
        : [],
    [frontPageReports, hasSome, savedReports, t, text],
  )

  // `hasAll` waits for both lists, since `ListFrame` says that there are no reports only when
  // nothing can still arrive.
  return (
    <ListFrame
      failure={failure}
      hasAll={savedReports !== null && frontPageReports !== null}
      hasSome={hasSome}
      isRefreshing={isRefreshing}
      name="report-list"
      search={search}
      sections={sections}
      onRefresh={() => void reports.fetchReports()}
      onRenew={() => void reports.renewReports()}
    >
      <Column style={applyStyle('px-4 py-3')}>
        <Button onPress={() => navigation.navigate('CreateReportAthlete')}>
          {t('screens.report-list.new-report')}
        </Button>
      </Column>
    </ListFrame>
  )
})

const NO_REPORTS: readonly SavedReportName[] = []

/**
 * A list that isn't known yet gives an empty section. The search looks at the report's name alone,
 * not at the section's title.
 */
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

/**
 * Opens by id, without settings. `ReportViewScreen` tells saved reports apart by this id.
 */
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
  // `null` means not known yet, whereas an empty list gives 0, which is worth telling.
  const reportsSaved = savedReports?.length ?? null
  // The total waits for the front page reports too. An empty array is truthy, so having none of
  // them doesn't hold it back.
  const reportsAvailable = frontPageReports && reports ? reports.length : null
  // Depends on the two numbers only: fetching anew with the same counts tells nothing more while
  // the screen stays in focus.
  useFocusEffect(
    useCallback(() => {
      // Compared with `null` instead of tested for truth, because 0 saved reports and 12 available
      // ones are a valid pair.
      if (reportsSaved !== null && reportsAvailable !== null)
        screen('ReportListScreen', { reportsAvailable, reportsSaved })
    }, [reportsAvailable, reportsSaved]),
  )
}
