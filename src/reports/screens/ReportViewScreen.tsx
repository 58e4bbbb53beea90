/*
 * Shows a single report with its controls, its table and the ways of leaving it. The outer screen
 * checks the right and picks a key; below it, one `OpenReport` and one `ReportForm` live as long
 * as that key and carry the state that controls, table, cover and messages share. Loading starts
 * in an effect after mounting, and the header's button or a failed row can ask for it again.
 * Changes that aren't saved raise a question before the screen is left.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { View } from 'react-native'
import { SafeAreaView } from 'react-native-safe-area-context'

import { Button, FailedFetch, Modal, RefreshButton, ScreenContainer, useNotice } from '@/components'
import { useForms } from '@/forms/entry'
import { useGroups } from '@/groups'
import { useTranslation } from '@/i18n'
import { type ReportViewParams, type ScreenProps, useAppNavigation, useExitQuestion } from '@/navigation'
import { useFresh, useOffline } from '@/offline'
import { useAccounts, maySee, useUser } from '@/session'
import { useTheme } from '@/theme'

import { ReportControls } from '../controls/ReportControls'
import { ReportForm } from '../controls/ReportForm'
import { useReports } from '../ReportsProvider'
import { OpenReport } from '../view/OpenReport'
import { LoadingCover, Message, ReportTable } from '../view/ReportTable'

/** Milliseconds. */
const NOTICE_DURATION = 5000

/** One report, saved or not. */
export const ReportViewScreen = observer(({ route: { params } }: ScreenProps<'ReportView'>) => {
  const { t } = useTranslation()
  // Asked once: a session that ends takes the rights along, and the report has to be there after the next sign-in.
  const user = useUser()
  const [mayRead] = useState(() => maySee(user, 'reports'))
  // Another report begins anew.
  const key = params.id ?? JSON.stringify(params.settings)
  // `ReportView` reads the params only when it mounts, so without the key new params would leave
  // the former report on the screen. Saved reports go by their id, others by the text of their
  // settings.
  if (mayRead) return <ReportView key={key} params={params} />
  return (
    <ScreenContainer showBackButton screenName={params.name ?? t('screens.report-view.report')}>
      <Message>{t('screens.report-view.no-permissions')}</Message>
    </ScreenContainer>
  )
})

const ReportView = observer(({ params }: { params: ReportViewParams }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const [accounts, groups, offline, reports] = [useAccounts(), useGroups(), useOffline(), useReports()]
  const forms = useForms()
  // Made before the open report, which takes it in. The controls get the same instance, so both
  // see one loaded form.
  const [form] = useState(() => new ReportForm({ forms, offline }))
  // The initialiser runs once per mount, and later values of `params` or of the stores' hooks
  // don't reach this object through it.
  const [open] = useState(() => new OpenReport(params, { accounts, form, groups, offline, reports }))
  const { notice, show, showFailure } = useNotice(NOTICE_DURATION)
  const goBack = useWayBack()
  // Follows `isChanged` with each render, so the question is asked only while there is something
  // to lose.
  const exit = useExitQuestion(open.isChanged)

  // Whatever `start` returns is handed to React as the cleanup for when the report goes away.
  useEffect(() => open.start(), [open])
  useFresh(() => void open.renew())

  // Giving up on loading depends on what is there: with a report already shown, only the loading
  // is dropped and its rows stay; with none, the screen itself is left.
  return (
    <>
      <ScreenContainer
        showBackButton
        headerRight={
          offline.isOfflineMode ? undefined : (
            <RefreshButton isRefreshing={open.isLoading} onPress={() => void open.refresh()} />
          )
        }
        screenName={open.name ?? t('screens.report-view.report')}
        onPressBack={goBack}
      >
        <ReportControls form={form} open={open} tell={show} tellFailure={showFailure} />
        <Missing open={open} />
        <SafeAreaView edges={['bottom']} style={applyStyle('flex-1')}>
          <ReportTable open={open} tellFailure={showFailure} />
        </SafeAreaView>
        <LoadingCover open={open} onGiveUp={() => (open.report ? open.giveUp() : goBack())} />
      </ScreenContainer>
      {notice}
      <UnsavedQuestion exit={exit} />
    </>
  )
})

/** Says of the rows below that they are older than they should be, or lack their colours. */
const Missing = observer(({ open }: { open: OpenReport }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const reports = useReports({ isShown: false })
  const { failure, isAwaited, report, rulesFailure } = open
  // With nothing to show, the failure stands in the place of the rows.
  if (!report || isAwaited || !(failure ?? rulesFailure)) return null
  // One row at most is shown, and a failure of the report comes before one of the standards.
  // Trying again differs too: the first fetches the report anew, the second only the performance
  // standards.
  return (
    <View style={applyStyle('px-4 py-2')}>
      {failure ? (
        <FailedFetch
          failure={failure}
          isRow
          title={t('screens.report-view.error-fetching-report')}
          onTryAgain={() => void open.refresh()}
        />
      ) : (
        <FailedFetch
          failure={rulesFailure}
          isRow
          title={`${t('screens.create-report.performance-standard')}:`}
          onTryAgain={() => void reports.fetchPerformanceStandards()}
        />
      )}
    </View>
  )
})

/** To where the report was opened. A new one is made: from it the way leads to the other reports. */
function useWayBack() {
  const navigation = useAppNavigation()
  return () => {
    // Read at the press, not at the render, so it is the present stack. Opened from a list, the
    // stack is `Tabs`, `ReportView`: index 1, with `Tabs` before it, so it simply goes back to the
    // tab in use. After the wizard `CreateReportDate` comes before it, and going back would return
    // to a finished step. At index 0 there is no route before, which also leads to the list.
    const { index, routes } = navigation.getState()
    if (routes[index - 1]?.name === 'Tabs') navigation.goBack()
    else navigation.navigate('Tabs', { screen: 'ReportList' })
  }
}

/**
 * Closing the question in another way counts as staying, so changes are lost only through the
 * discard button. `leave` is wrapped so that it doesn't get the press event as an argument.
 */
const UnsavedQuestion = ({ exit }: { exit: ReturnType<typeof useExitQuestion> }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  return (
    <Modal
      description={t('screens.report-view.unsaved-report-description')}
      handleClose={exit.stay}
      isVisible={exit.isAsked}
      title={t('screens.report-view.unsaved-report-title')}
    >
      <View style={applyStyle('gap-3')}>
        <Button type="outline" onPress={exit.stay}>
          {t('screens.report-view.unsaved-report-cancel')}
        </Button>
        <Button type="danger" onPress={() => exit.leave()}>
          {t('screens.report-view.unsaved-report-discard')}
        </Button>
      </View>
    </Modal>
  )
}
