/*
 * Shows the entries that could be linked as a table with checkboxes, and saves the ticked ones.
 * The state lives in the EventsToLink that the caller hands in: the table, the boxes and the save
 * button observe it and change it through its methods. A search starts on mount, and the middle of
 * the dialog shows progress, a failure with a retry, or the results. The save button stays
 * disabled during a search and as long as nothing has changed.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useMemo } from 'react'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { Body, Busy, Button, Divider, FailedFetch, IndexBox, ModalHeader, Table } from '@/components'
import { useFailureNotice } from '@/forms/entry'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { shownEvent } from '../events/eventColumns'
import type { EventsToLink } from '../events/EventsToLink'
import { linesOf } from '../recordLines'
import { SearchChips } from './SearchChips'
import type { useEmbeddedEvents } from './useEmbeddedEvents'

/**
 * The choice holds the search and the ticks, while the model lends just its columns and the name
 * of the linked form.
 */
interface EmbeddedEventFilterProps {
  choice: EventsToLink
  model: ReturnType<typeof useEmbeddedEvents>
  onDismiss: () => void
}

/** Where the user chooses which entries a field links. Nothing changes before they save. */
export const EmbeddedEventFilter = observer(({ choice, model, onDismiss }: EmbeddedEventFilterProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { top, bottom } = useSafeAreaInsets()
  const tellFailure = useFailureNotice()
  const { isLoading, failure, selectedEvents, hasChanged } = choice
  // The void drops the promise, since an effect may return nothing but a cleanup function. Another
  // choice would start a search of its own.
  useEffect(() => void choice.fetchSuggestions(), [choice])

  // Closes the dialog at once instead of waiting for the linking to end. A failure is therefore
  // told through the notice and not in the dialog, which is on its way out by then.
  const save = () => {
    onDismiss()
    choice.handleLinkEvents().catch(tellFailure)
  }
  return (
    <View style={[applyStyle('flex-1'), { paddingTop: top }]}>
      <View style={[applyStyle('flex-1 rounded-t-xl overflow-hidden bg-accent-900'), { paddingBottom: bottom }]}>
        <ModalHeader
          subtitle={model.events.field.embeddedFormSchema?.formName ?? ''}
          title={t('components.embedded-event.linking-modal.title')}
          onDismiss={onDismiss}
        />
        <SearchChips choice={choice} />
        <Divider />
        <View style={applyStyle('flex-1')}>
          {isLoading && <Busy text={t('components.embedded-event.linking-modal.fetching-events')} />}
          {!isLoading && Boolean(failure) && (
            <FailedFetch failure={failure} onTryAgain={() => void choice.fetchSuggestions()} />
          )}
          {!isLoading && !failure && <FoundEvents choice={choice} model={model} />}
        </View>
        <View style={applyStyle('p-4 bg-accent-800')}>
          <Button disabled={isLoading || !hasChanged} testID="save-selected-events-button" onPress={save}>
            {t('components.embedded-event.linking-modal.save-selected-events', { count: selectedEvents.length })}
          </Button>
        </View>
      </View>
    </View>
  )
})

/**
 * Mounted only when no search is running and none has failed, so an empty list means that nothing
 * was found, not that results are still to come.
 */
const FoundEvents = observer(({ choice, model: { columns } }: Omit<EmbeddedEventFilterProps, 'onDismiss'>) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { eventsToLink } = choice
  const headers = useMemo(() => columns.map(({ header }) => header), [columns])
  // Built from the entries and columns. The ticks aren't read here but in the boxes.
  const lines = useMemo(
    () =>
      linesOf(
        eventsToLink.map((record) => shownEvent(record, columns)),
        { onPress: (id) => choice.handleCheckbox(id) },
      ),
    [choice, columns, eventsToLink],
  )
  const rows = useMemo(() => lines.map(({ cells }) => cells), [lines])
  if (rows.length === 0) {
    return (
      <Body style={applyStyle('p-8 text-center')}>{t('components.embedded-event.linking-modal.no-results-found')}</Body>
    )
  }
  return (
    <Table
      horizontalScroll
      cellStyle={applyStyle('bg-accent-800')}
      headerProps={<AllBox choice={choice} />}
      headers={headers}
      indexColumn="custom"
      indexProps={(_, index) => {
        // The table counts its rows by line, so the index leads to a line first and from there to
        // the entry. The defaults cover an index that has no line.
        const { recordId = null, subrow, cells = [] } = lines[index] ?? {}
        // Only the first line of an entry, subrow 0, carries a checkbox. The index cells of its
        // further lines stay blank but borrow the press of their first data cell, so that they
        // react like the rest of the line.
        if (recordId === null || subrow !== 0) return { value: '', onPress: cells[0]?.onPress }
        // The box takes its name from the filled cells of the line: "A", an empty cell and "B"
        // give "A, B".
        return (
          <RecordBox
            choice={choice}
            id={recordId}
            name={cells
              .map(({ value }) => value)
              .filter(Boolean)
              .join(', ')}
          />
        )
      }}
      rows={rows}
      testID="linking-modal-table"
      variant="decorative"
    />
  )
})

/**
 * An observer of its own, so that isAllChecked is read here and a change of it needn't draw the
 * whole table.
 */
const AllBox = observer(({ choice }: { choice: EventsToLink }) => {
  const { t } = useTranslation()
  return (
    <IndexBox
      checked={choice.isAllChecked}
      kind="checkbox"
      name={t('screens.create-report.select-all')}
      number={0}
      onChange={() => choice.toggleAllChecked()}
    />
  )
})

/** Follows the choice by itself, so that a tick draws one box. */
const RecordBox = observer(({ choice, id, name }: { choice: EventsToLink; id: number; name: string }) => (
  <IndexBox
    checked={choice.selectedEvents.includes(id)}
    kind="checkbox"
    name={name}
    number={id}
    testID={`checkbox-${id}`}
    onChange={() => choice.handleCheckbox(id)}
  />
))
