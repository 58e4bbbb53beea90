/*
 * Draws the last step of the wizard. It adds the chosen dates to the draft that the form step put
 * into the params, has the reports store make settings of them, and opens the report view with
 * these.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'

import { H3 } from '@/components'
import { useTranslation } from '@/i18n'
import { type ScreenProps, useAppNavigation } from '@/navigation'
import { useOffline } from '@/offline'

import { ReportDateSelect } from '../dates/ReportDateSelect'
import { useReports } from '../ReportsProvider'
import { WizardStep } from '../wizard/WizardStep'

/** Which days a new report covers. It then opens. */
export const CreateReportDateScreen = observer(({ route: { params } }: ScreenProps<'CreateReportDate'>) => {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { isOfflineMode } = useOffline()
  const reports = useReports()
  // Starts with the dates from the params, which are there when somebody went back a step and came
  // again.
  const [dateSelection, setDateSelection] = useState(params.dateSelection)

  // `formName` is taken out of the draft because it is the title of the next screen, not one of
  // the settings. An empty one is left out altogether.
  const generate = () => {
    const { formName, ...draft } = params
    navigation.navigate('ReportView', {
      settings: reports.createReportSettings({ ...draft, dateSelection }),
      ...(formName && { name: formName }),
    })
  }
  // The way back carries the dates too, since this state is not shared with the form step.
  return (
    <WizardStep
      isNextDisabled={isOfflineMode}
      nextText={t('screens.create-report.generate-report')}
      step={3}
      onBack={() => navigation.navigate('CreateReportForm', { ...params, ...(dateSelection && { dateSelection }) })}
      onNext={generate}
    >
      <H3>{t('screens.create-report.when-is-report-for')}</H3>
      <ReportDateSelect initialDateSelection={params.dateSelection} setDateSelection={setDateSelection} />
    </WizardStep>
  )
})
