/*
 * Lets somebody choose the performance standard and the filters of a report in a tall sheet.
 * `FilterFields` copies the draft of the report into local state, lets `ReportStandards` and
 * `ReportFilters` edit it, and turns it back into a change of settings for `open.apply`. While the
 * fields of the form aren't known, the notice stands in place of the filters, but a standard can
 * still be chosen and applied.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, type RefObject, useMemo, useState } from 'react'
import { View } from 'react-native'

import {
  type BottomSheetModal,
  Button,
  Dropdown,
  FailedFetch,
  Label,
  LabeledInput,
  SheetPartScrollView,
  TallSheet,
} from '@/components'
import { sortStrings } from '@/forms/engine'
import {
  type FilterableField,
  filtersToSend,
  type ReportFilter,
  ReportFilters,
  restoreFilters,
  useFormFilters,
} from '@/forms/filters'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { filtersIn, MOST_APPROPRIATE_STANDARD, NO_STANDARD, REPORT_PROPERTIES, standardIdOf } from '../reportSettings'
import { useReports } from '../ReportsProvider'
import { ForOnline } from '../sheets/ForOnline'
import type { OpenReport } from '../view/OpenReport'

interface FilterFieldsProps {
  /**
   * Just these three members are asked for, so that a plain object can stand in for a whole open
   * report, as the test does.
   */
  open: Pick<OpenReport, 'apply' | 'draft' | 'formId'>
  /** Null while they aren't known. The report's filters then stay as they are. */
  fields: readonly FilterableField[] | null
  /** Says why, or that they are on their way. */
  notice: ReactNode
}

/** Where a report is narrowed and coloured. It begins with what was asked for last each time it opens. */
export const FilterSheet = observer(
  ({ bottomSheetRef, ...content }: FilterFieldsProps & { bottomSheetRef: RefObject<BottomSheetModal | null> }) => {
    const { t } = useTranslation()
    return (
      <TallSheet bottomSheetRef={bottomSheetRef} title={t('screens.create-report.filters')}>
        <ForOnline isTall>
          <FilterFields {...content} onDone={() => bottomSheetRef.current?.close()} />
        </ForOnline>
      </TallSheet>
    )
  },
)

const FilterFields = observer(({ open, fields, notice, onDone }: FilterFieldsProps & { onDone: () => void }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { getFormItem } = useFormFilters()
  // A report without a form id gets -1, since the calls below need a number.
  const { draft: settings, formId = -1 } = open
  const [standardId, setStandardId] = useState(settings ? standardIdOf(settings) : NO_STANDARD)
  // Null means that `ReportFilters` has reported nothing yet, and `apply` then sends undefined. An
  // empty list is different: it is sent, so that removing the last filter counts as a change.
  const [filters, setFilters] = useState<readonly ReportFilter[] | null>(null)
  // Memoized because `initialFilters` is worked out from this list: a new array at each render
  // would restore the filters each time as well. Null fields stay null, which brings up the
  // notice, while a form without fields gives an empty list and still shows the editor.
  const items = useMemo(
    () =>
      fields
        ?.map((field) => ({ ...getFormItem(field), tableDefault: undefined }))
        .toSorted((one, other) => sortStrings(one.name, other.name)) ?? null,
    [fields, getFormItem],
  )
  // Only the `own` part of the report's filters goes into the editor. Without settings the list is
  // empty rather than null, so the editor still appears.
  const initialFilters = useMemo(
    () => items && restoreFilters(settings ? filtersIn(settings).own : [], items, formId),
    [formId, items, settings],
  )

  // Closes the sheet first and doesn't wait for the run. Both comparison properties are sent each
  // time, also when the standard is unchanged: a standard with the id 12 gives 'Performance
  // standard' and '12', and no standard gives 'None' and an empty id.
  const apply = () => {
    onDone()
    void open.apply({
      customProperties: {
        [REPORT_PROPERTIES.COMPARISON_METHOD]: standardId === NO_STANDARD ? 'None' : 'Performance standard',
        [REPORT_PROPERTIES.COMPARISON_METHOD_ID]: standardId === NO_STANDARD ? '' : String(standardId),
      },
      filters: filters ? filtersToSend(filters) : undefined,
    })
  }
  return (
    <>
      <SheetPartScrollView contentContainerStyle={applyStyle('gap-4 p-4')}>
        <ReportStandards formId={formId} value={standardId} onChange={setStandardId} />
        <Label>{t('screens.create-report.report-filters')}</Label>
        {items && initialFilters ? (
          <ReportFilters
            formId={formId}
            formItems={items}
            initialFilters={initialFilters}
            onChangeFilters={setFilters}
          />
        ) : (
          notice
        )}
      </SheetPartScrollView>
      <View style={applyStyle('p-4')}>
        <Button onPress={apply}>{t('screens.report-view.apply-changes')}</Button>
      </View>
    </>
  )
})

interface ReportStandardsProps {
  formId: number
  value: number
  onChange: (standardId: number) => void
}

/** What gives the cells their colours. */
const ReportStandards = observer(({ formId, value, onChange }: ReportStandardsProps) => {
  const { t } = useTranslation()
  const reports = useReports()
  const standards = reports.getPerformanceStandardsByFormId(formId)
  const failure = reports.standardsFailure
  // The most appropriate standard is offered only if the form has standards to pick from. One
  // without an id or a description is left out, as it would have no value to send or no text to
  // show. A failed fetch adds a row for trying again below the list, which stays usable.
  const options = [
    { value: NO_STANDARD, label: t('screens.create-report.none') },
    ...(standards.length > 0
      ? [{ value: MOST_APPROPRIATE_STANDARD, label: t('screens.create-report.most-appropriate') }]
      : []),
    ...standards
      .filter(({ id, description }) => id && description)
      .map(({ id, description }) => ({ value: id, label: description })),
  ]
  return (
    <>
      <LabeledInput label={t('screens.create-report.performance-standard')}>
        <Dropdown name="standard" options={options} value={value} onChange={onChange} />
      </LabeledInput>
      {Boolean(failure) && (
        <FailedFetch failure={failure} isRow onTryAgain={() => void reports.fetchPerformanceStandards()} />
      )}
    </>
  )
})
