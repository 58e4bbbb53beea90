import { observer } from 'mobx-react-lite'
import { type RefObject, useState } from 'react'
import { View } from 'react-native'

import { Body, BottomSheet, type BottomSheetModal, Button, Dropdown, LabeledInput, TextArea } from '@/components'
import { type TranslationKey, useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { SaveReportType } from '../reportSettings'
import { useReports } from '../ReportsProvider'
import { ForOnline } from './ForOnline'

const TYPES: readonly [SaveReportType, TranslationKey][] = [
  [SaveReportType.UPDATE_EXISTING, 'screens.create-report.update-current-report'],
  [SaveReportType.SAVED_SELECTED, 'screens.create-report.saved-report-selected'],
  [SaveReportType.SAVED_ALL, 'screens.create-report.saved-report-all'],
  [SaveReportType.FRONT_PAGE, 'screens.create-report.front-page-report'],
]

interface SaveReportSheetProps {
  bottomSheetRef: RefObject<BottomSheetModal | null>
  currentReportName: string | undefined
  /** Says whether the report is saved. */
  onPressSave: (reportName: string, type: SaveReportType) => Promise<boolean>
}

/** Where the user names a report and says how to save it. A name that led to no report is still there the next time. */
export const SaveReportSheet = observer(({ bottomSheetRef, ...fields }: SaveReportSheetProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const [draft, setDraft] = useState('')
  return (
    <BottomSheet
      bottomSheetRef={bottomSheetRef}
      enableContentPanningGesture={false}
      enableOverDrag={false}
      headerVariant="alternate"
      subHeader={
        <Body style={applyStyle('px-4 pb-4 text-center')}>{t('screens.create-report.how-to-save-report')}</Body>
      }
      title={t('screens.create-report.save-report')}
    >
      <ForOnline>
        <SaveFields draft={draft} setDraft={setDraft} {...fields} />
      </ForOnline>
    </BottomSheet>
  )
})

interface SaveFieldsProps extends Omit<SaveReportSheetProps, 'bottomSheetRef'> {
  /** The name as it was left. */
  draft: string
  setDraft: (name: string) => void
}

const SaveFields = observer(({ currentReportName, onPressSave, draft, setDraft }: SaveFieldsProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const reports = useReports()
  // What is drawn in a sheet hears late of changes outside it: the input would lose what is typed meanwhile.
  const [name, setName] = useState(draft)
  const [type, setType] = useState<SaveReportType>(
    currentReportName ? SaveReportType.UPDATE_EXISTING : SaveReportType.SAVED_SELECTED,
  )
  const [takenName, setTakenName] = useState<string>()
  const updates = type === SaveReportType.UPDATE_EXISTING
  const reportName = updates ? (currentReportName ?? '') : name

  const changeName = (text: string) => {
    setName(text)
    setDraft(text)
  }
  const save = async () => {
    if (!updates && !reports.isUniqueReportName(name)) setTakenName(name)
    else if (await onPressSave(reportName, type)) changeName('')
  }
  return (
    <View style={applyStyle('gap-4 p-4')}>
      <LabeledInput
        error={
          !updates && name !== '' && name === takenName ? t('screens.report-view.error-saving-unique-name') : undefined
        }
        label={t('screens.create-report.report-name')}
      >
        <TextArea
          autoCorrect={false}
          placeholder={t('screens.create-report.enter-report-name')}
          readOnly={updates}
          value={reportName}
          onChangeText={changeName}
        />
      </LabeledInput>
      <LabeledInput label={t('screens.create-report.save-type')}>
        <Dropdown
          name="save-type"
          options={TYPES.filter(([value]) => currentReportName || value !== SaveReportType.UPDATE_EXISTING).map(
            ([value, key]) => ({ value, label: t(key) }),
          )}
          value={type}
          onChange={setType}
        />
      </LabeledInput>
      <Button disabled={reportName === ''} onPress={() => void save()}>
        {t('screens.create-report.save-report')}
      </Button>
    </View>
  )
})
