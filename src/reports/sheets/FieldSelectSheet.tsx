import { observer } from 'mobx-react-lite'
import { type ReactNode, type RefObject, useCallback, useMemo, useState } from 'react'

import type { ReportSettings } from '@/api'
import { type BottomSheetModal, Dropdown } from '@/components'
import { sortStrings } from '@/forms/engine'
import type { FilterableField } from '@/forms/filters'
import { type TranslationKey, useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { REPORT_PROPERTIES } from '../reportSettings'
import { Checklist, type ChecklistItem } from './Checklist'
import { ChecklistSheet } from './ChecklistSheet'

type ReportOption = readonly [property: string, label: TranslationKey, offered?: 'events' | 'directed']

/** What a report can show besides the fields: of every form, of event forms, or where a field has a better direction. */
const ADVANCED: readonly ReportOption[] = [
  [REPORT_PROPERTIES.INCLUDE_DOB, 'screens.report-view.date-of-birth'],
  [REPORT_PROPERTIES.INCLUDE_AGE, 'screens.report-view.age'],
  [REPORT_PROPERTIES.INCLUDE_SEX, 'screens.report-view.sex'],
  [REPORT_PROPERTIES.INCLUDE_GROUPS, 'screens.report-view.groups', 'events'],
  [REPORT_PROPERTIES.INCLUDE_WHOLE_RECORD, 'screens.report-view.include-whole-record', 'events'],
  [REPORT_PROPERTIES.DATE_OF_FIRST_ENTRY, 'screens.report-view.creation-date', 'events'],
  [REPORT_PROPERTIES.DATE_LAST_UPDATED, 'screens.report-view.last-updated'],
  [REPORT_PROPERTIES.START_TIME, 'screens.report-view.start-time'],
  [REPORT_PROPERTIES.FINISH_TIME, 'screens.report-view.finish-time'],
]
const VISIBILITY: readonly ReportOption[] = [
  [REPORT_PROPERTIES.RANKING, 'screens.report-view.show-ranks', 'directed'],
  [REPORT_PROPERTIES.PERCENTAGE_CHANGE, 'screens.report-view.show-percent-change', 'directed'],
  [REPORT_PROPERTIES.INCLUDE_USERS_WITH_NO_ROWS, 'screens.report-view.include-missing-users'],
  [REPORT_PROPERTIES.INCLUDE_USER_COLUMN, 'screens.report-view.include-player', 'events'],
  [REPORT_PROPERTIES.INCLUDE_BY_COLUMN, 'screens.report-view.include-who-entered-record', 'events'],
]

const DIRECTIONS = new Set<unknown>(['Higher values are best', 'Lower values are best'])
const hasDirection = ({ properties }: FilterableField) => DIRECTIONS.has(properties?.['numeric-data-direction'])

/** A field may be called like an option. */
const fieldId = (name: string) => `field ${name}`

interface FieldSelectSheetProps {
  bottomSheetRef: RefObject<BottomSheetModal | null>
  /** Null while they aren't known. The report's columns then stay as they are. */
  fields: readonly FilterableField[] | null
  /** Says why, or that they are on their way. */
  notice: ReactNode
  isEventForm: boolean
  settings: Pick<ReportSettings, 'formIDToFieldName' | 'properties'> | null
  formId: number | undefined
  onPressSave: (fieldNames: string[] | null, customProperties: Record<string, string>) => void
}

/** Where the user chooses what a report shows: the form's fields, and what it can tell of people and entries. */
export const FieldSelectSheet = observer(
  ({ bottomSheetRef, fields, notice, isEventForm, settings, formId, onPressSave }: FieldSelectSheetProps) => {
    const { t } = useTranslation()
    const { formIDToFieldName, properties } = settings ?? {}
    const [comparison, setComparesToFirst] = useState<boolean>()
    // Whoever changes a column leaves the comparison of a stored report as it is.
    const comparesToFirst = comparison ?? properties?.[REPORT_PROPERTIES.FIRST_VALUE_PERCENTAGE_CHANGE] === 'true'

    const options = useMemo(() => {
      const isDirected = fields?.some(hasDirection) ?? false
      const offer = ([, , condition]: ReportOption) =>
        condition === undefined || (condition === 'events' ? isEventForm : isDirected)
      return [ADVANCED.filter(offer), VISIBILITY.filter(offer)] as const
    }, [fields, isEventForm])
    const checklist = useMemo(() => {
      const names = fields?.map(({ name }) => name).toSorted(sortStrings) ?? []
      const asItem = ([id, key]: ReportOption) => ({ id, name: t(key) })
      const columns = formIDToFieldName?.[formId ?? ''] ?? []
      return new Checklist(
        [
          { title: t('screens.report-view.form'), items: names.map((name) => ({ id: fieldId(name), name })) },
          { title: t('screens.report-view.advanced'), items: options[0].map(asItem) },
          { title: t('screens.report-view.visibility'), items: options[1].map(asItem) },
        ],
        [...columns.map(fieldId), ...Object.keys(properties ?? {}).filter((key) => properties?.[key] === 'true')],
      )
    }, [fields, formIDToFieldName, formId, options, properties, t])

    const apply = () => {
      const isOn = (id: string) => String(checklist.isTicked(id))
      const showsChange = checklist.isTicked(REPORT_PROPERTIES.PERCENTAGE_CHANGE)
      onPressSave(
        fields && checklist.tickedItems.filter(({ id, name }) => id === fieldId(name)).map(({ name }) => name),
        {
          ...Object.fromEntries(options.flat().map(([id]) => [id, isOn(id)])),
          [REPORT_PROPERTIES.FIRST_VALUE_PERCENTAGE_CHANGE]: String(showsChange && comparesToFirst),
        },
      )
    }
    const detailOf = useCallback(
      ({ id }: ChecklistItem) =>
        id === REPORT_PROPERTIES.PERCENTAGE_CHANGE && (
          <Comparison comparesToFirst={comparesToFirst} onChange={setComparesToFirst} />
        ),
      [comparesToFirst],
    )
    return (
      <ChecklistSheet
        bottomSheetRef={bottomSheetRef}
        canApply={settings !== null && checklist.tickedItems.length > 0}
        checklist={checklist}
        detailOf={detailOf}
        notice={notice}
        searchPlaceholder={t('screens.report-view.search-fields')}
        title={t('screens.report-view.view-fields')}
        onApply={apply}
      />
    )
  },
)

interface ComparisonProps {
  comparesToFirst: boolean
  onChange: (comparesToFirst: boolean) => void
}

/** What a change in percent is measured against. */
const Comparison = ({ comparesToFirst, onChange }: ComparisonProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  return (
    <Dropdown
      aria-label={t('screens.report-view.show-percent-change')}
      name="comparison"
      options={[
        { value: 'previous', label: t('screens.report-view.compare-to-previous') },
        { value: 'first', label: t('screens.report-view.compare-to-first') },
      ]}
      style={applyStyle('px-2 pb-3')}
      value={comparesToFirst ? 'first' : 'previous'}
      onChange={(value) => onChange(value === 'first')}
    />
  )
}
