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

type ReportProperty = (typeof REPORT_PROPERTIES)[keyof typeof REPORT_PROPERTIES]
type ReportOption = readonly [
  section: 'advanced' | 'visibility',
  label: TranslationKey,
  offered?: 'events' | 'directed',
]

/**
 * What a report can show besides the fields: of every form, of event forms, or where a field has a better direction. Null
 * for what is chosen elsewhere.
 */
const OPTIONS: Readonly<Record<ReportProperty, ReportOption | null>> = {
  [REPORT_PROPERTIES.INCLUDE_DOB]: ['advanced', 'screens.report-view.date-of-birth'],
  [REPORT_PROPERTIES.INCLUDE_AGE]: ['advanced', 'screens.report-view.age'],
  [REPORT_PROPERTIES.INCLUDE_SEX]: ['advanced', 'screens.report-view.sex'],
  [REPORT_PROPERTIES.INCLUDE_GROUPS]: ['advanced', 'screens.report-view.groups', 'events'],
  [REPORT_PROPERTIES.INCLUDE_WHOLE_RECORD]: ['advanced', 'screens.report-view.include-whole-record', 'events'],
  [REPORT_PROPERTIES.DATE_OF_FIRST_ENTRY]: ['advanced', 'screens.report-view.creation-date', 'events'],
  [REPORT_PROPERTIES.DATE_LAST_UPDATED]: ['advanced', 'screens.report-view.last-updated'],
  [REPORT_PROPERTIES.START_TIME]: ['advanced', 'screens.report-view.start-time'],
  [REPORT_PROPERTIES.FINISH_TIME]: ['advanced', 'screens.report-view.finish-time'],
  [REPORT_PROPERTIES.RANKING]: ['visibility', 'screens.report-view.show-ranks', 'directed'],
  [REPORT_PROPERTIES.PERCENTAGE_CHANGE]: ['visibility', 'screens.report-view.show-percent-change', 'directed'],
  [REPORT_PROPERTIES.INCLUDE_USERS_WITH_NO_ROWS]: ['visibility', 'screens.report-view.include-missing-users'],
  [REPORT_PROPERTIES.INCLUDE_USER_COLUMN]: ['visibility', 'screens.report-view.include-player', 'events'],
  [REPORT_PROPERTIES.INCLUDE_BY_COLUMN]: ['visibility', 'screens.report-view.include-who-entered-record', 'events'],
  [REPORT_PROPERTIES.FIRST_VALUE_PERCENTAGE_CHANGE]: null,
  [REPORT_PROPERTIES.COMPARISON_METHOD]: null,
  [REPORT_PROPERTIES.COMPARISON_METHOD_ID]: null,
  [REPORT_PROPERTIES.RUN_FOR_PROFILES]: null,
}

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
      return Object.entries(OPTIONS).flatMap(([id, option]) => {
        if (!option) return []
        const [section, label, condition] = option
        const isOffered = condition === undefined || (condition === 'events' ? isEventForm : isDirected)
        return isOffered ? [{ id, section, label }] : []
      })
    }, [fields, isEventForm])
    const checklist = useMemo(() => {
      const names = fields?.map(({ name }) => name).toSorted(sortStrings) ?? []
      const sectionOf = (section: ReportOption[0]) => ({
        title: t(`screens.report-view.${section}`),
        items: options.filter((option) => option.section === section).map(({ id, label }) => ({ id, name: t(label) })),
      })
      const columns = formIDToFieldName?.[formId ?? ''] ?? []
      return new Checklist(
        [
          { title: t('screens.report-view.form'), items: names.map((name) => ({ id: fieldId(name), name })) },
          sectionOf('advanced'),
          sectionOf('visibility'),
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
          ...Object.fromEntries(options.map(({ id }) => [id, isOn(id)])),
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
