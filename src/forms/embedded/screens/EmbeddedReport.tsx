/*
 * Previews a report in a table, with buttons to see the whole of it or to add an entry, and shows
 * a warning instead when offline. The hook useEmbeddedReports supplies records, headers, widths
 * and actions, and linesOf turns the records into lines that open the full table when pressed. A
 * pressed line passes its record on, so that the full table can select it, while the view-all
 * button passes none.
 */
import { observer } from 'mobx-react-lite'
import { useMemo } from 'react'
import { View } from 'react-native'

import { Alert, Body, BusySpinner, Button, FailedFetch, Table } from '@/components'
import { type FieldInputProps, useFormRenderer } from '@/forms/entry'
import { FullScreenModal } from '@/forms/tables/screens'
import { countedText, useTranslation } from '@/i18n'
import { useOffline } from '@/offline'
import { useTheme } from '@/theme'

import { linesOf } from '../recordLines'
import { RecordTable } from './RecordTable'
import { useEmbeddedReports } from './useEmbeddedReports'
import { useFullTable } from './useFullTable'

/**
 * Counts lines of the table, not records. A record with several lines may be cut off in the
 * middle.
 */
const PREVIEWED_LINES = 8

/** A field that shows a report about entries of another form. */
export const EmbeddedReport = observer(({ field, label }: FieldInputProps) => {
  const { t } = useTranslation()
  const { isOfflineMode } = useOffline()
  const { viewModel } = useFormRenderer()
  // The check has a component of its own because hooks can't be skipped within one. Report mounts,
  // and its useEmbeddedReports runs, only when neither the app nor the entry is offline. Going
  // offline later unmounts it, along with a full table that is open.
  return isOfflineMode || viewModel?.params.isOfflineEntry ? (
    <Alert title={t('components.embedded-report.unavailable-offline')} type="warning" />
  ) : (
    <Report field={field} label={label} />
  )
})

const Report = observer(({ field, label }: Pick<FieldInputProps, 'field' | 'label'>) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { reports, records, headers, widthArr, addNew, openRecord } = useEmbeddedReports(field)
  const { openTable, open, close } = useFullTable(field)

  // Covers all records and not just the previewed ones, because the total number of lines is
  // needed below. The full table gets the records themselves and builds its own lines, with other
  // press handlers.
  const lines = useMemo(() => linesOf(records, { onPress: open }), [open, records])
  // An empty report still gets one row, with a blank cell for each header.
  const rows = useMemo(
    () => (lines.length > 0 ? lines.slice(0, PREVIEWED_LINES).map(({ cells }) => cells) : [headers.map(() => '')]),
    [headers, lines],
  )
  // Eight lines fit into the preview and need no button. From nine on there is something more to
  // see.
  const hasMore = lines.length > PREVIEWED_LINES
  // A failure stands above the table and doesn't replace it, so rows that are already there stay
  // in view beside the retry. The row of buttons is left out when the preview shows everything and
  // addNew is missing. The preview calls addNew with false, the full table with true.
  return (
    <View style={applyStyle('gap-3')}>
      {Boolean(reports.failure) && <FailedFetch failure={reports.failure} onTryAgain={() => void reports.runAgain()} />}
      <Table
        horizontalScroll
        verticalScrollDisabled
        headers={headers}
        rows={rows}
        testID={`embedded-report-table-${field.name}`}
        widthArr={widthArr}
      />
      {(hasMore || addNew) && (
        <View style={applyStyle('flex-row gap-3')}>
          {hasMore && (
            <Button
              style={applyStyle('flex-1 w-auto')}
              testID={`embedded-report-view-all-${field.name}`}
              type="secondary"
              onPress={() => open()}
            >
              {t('components.embedded-report.view-all')}
            </Button>
          )}
          {addNew && (
            <Button
              style={applyStyle('flex-1 w-auto')}
              testID={`embedded-report-add-new-${field.name}`}
              type="secondary"
              onPress={() => addNew(false)}
            >
              {t('components.embedded-report.add-new')}
            </Button>
          )}
        </View>
      )}
      <View style={applyStyle('flex-row items-center gap-3')}>
        <Body>{countedText(t, 'components.embedded-report.linked-events', lines.length)}</Body>
        {reports.isRunning && <BusySpinner size={16} />}
      </View>
      <FullScreenModal isOpen={openTable !== null} label={label}>
        {openTable && (
          <RecordTable
            actionsOf={(id) => [
              { text: t('components.embedded-report.edit-event'), run: () => openRecord(id), opensForm: true },
            ]}
            addNew={
              addNew && { text: t('components.embedded-report.add-new'), run: () => addNew(true), opensForm: true }
            }
            firstRecord={openTable.recordId}
            headers={headers}
            records={records}
            title={label}
            widthArr={widthArr}
            onPressClose={close}
          />
        )}
      </FullScreenModal>
    </View>
  )
})
