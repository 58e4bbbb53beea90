/*
 * Turns a report's records into what a table draws, and gives the ways to open and add a record.
 * The store is made once for the component and holds the records and their sorting. Headers and
 * widths are both mapped from `columns`, so the same place in each means the same column. Saving a
 * record that was opened or added here runs the report again.
 */
import { useMemo, useState } from 'react'

import { getTypesAndWidths, Icon, LONG_TEXT, type TableCellData } from '@/components'
import type { Field } from '@/forms/engine'
import { embeddedReportProperties, useFormRenderer, useForms } from '@/forms/entry'
import { useTheme } from '@/theme'

import { EmbeddedReports } from '../reports/EmbeddedReports'
import { columnsOf, type ReportColumn, shownRecord } from '../reports/reportColumns'
import { useRecordForm } from './useRecordForm'

/** What a field with a report shows and does, for those who are drawn again when its store changes. */
export function useEmbeddedReports(field: Field) {
  const { getColor } = useTheme()
  const { ready } = useFormRenderer()
  if (!ready) throw new Error('A report is shown in an open form')
  const { viewModel } = ready
  const summary = useForms().getFormSummaryById(Number(field.formId))
  const openForm = useRecordForm(field)
  const [reports] = useState(() => new EmbeddedReports(field, ready))

  const columns = useMemo(() => columnsOf(field, summary?.name, viewModel.i18n), [field, summary, viewModel])
  // They stay when the report is run again.
  const widthArr = useMemo(() => {
    // Measured on the rows that the field itself carries, not on the store's records, which is why
    // another run doesn't move the widths.
    const { headerNames, rows } = embeddedReportProperties(field)
    // A column's label may be longer or shorter than the report's own header, so the text that is
    // really shown is measured where a column has that place.
    const headers = headerNames.map((name, place) => columns.find(({ index }) => index === place)?.label ?? name)
    const [, widths] = getTypesAndWidths({ headers, rows, indexed: false, maxWidth: LONG_TEXT })
    // Widths are in the report's order and are picked by index here: places none, 0 and 2 with
    // widths 80, 120 and 60 give 0, 80 and 60. The check is for `undefined` because 0 is a real
    // place.
    return columns.map(({ index }) => (index === undefined ? 0 : (widths[index] ?? 0)))
  }, [columns, field])

  const { records, sortBy, isSortedAscending } = reports
  const headers = useMemo(() => {
    const arrow = isSortedAscending ? 'menu-up' : 'menu-down'
    const headerOf = ({ key, label }: ReportColumn): TableCellData => ({
      value: label,
      onPress: () => reports.toggleSortBy(key),
      isSelectedHeader: key === sortBy,
      rightIcon: key === sortBy ? <Icon color={getColor('text-grayscale-50')} name={arrow} size={22} /> : undefined,
    })
    // With fewer than two records there is nothing to sort, so the headers are plain labels that
    // can't be pressed.
    return columns.map((column) => (records.length > 1 ? headerOf(column) : column.label))
  }, [columns, getColor, isSortedAscending, records, reports, sortBy])

  const settings = {
    formName: summary?.displayName ?? '',
    formIsReadOnly: summary?.isReadOnly ?? false,
    clickedThroughFrom: 'embeddedReport',
    // The id and values of the save are ignored, since the store gets its records anew.
    onSaved: () => void reports.runAgain(),
  } as const
  // The field must offer the button and the form must allow changes. A form without a summary
  // counts as one that does.
  const canAdd = embeddedReportProperties(field).showAddRowButton && !settings.formIsReadOnly
  return {
    reports,
    headers,
    widthArr,
    records: useMemo(
      () => records.map((record) => shownRecord(record, columns, field.performanceStandardRules)),
      [columns, field, records],
    ),
    openRecord: (recordId: number) => openForm({ ...settings, recordId, openModal: true }),
    /** Nothing where no records can be added. */
    addNew: canAdd ? (openModal: boolean) => openForm({ ...settings, openModal }) : undefined,
  }
}
