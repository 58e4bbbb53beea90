/*
 * Previews the first lines of the entries that a field links, and offers to select existing ones
 * or add a new one. The model from useEmbeddedEvents supplies the columns, the entries and the
 * actions, and is handed on to both full-screen views. Which view is open is state of this
 * component: openTable for the full table, choice for the linking dialog. Each choice comes fresh
 * from startLinking and is dropped on dismissal, along with whatever was ticked but not saved.
 */
import { observer } from 'mobx-react-lite'
import { useMemo, useState } from 'react'
import { View } from 'react-native'

import { Body, Button, Table } from '@/components'
import type { FieldInputProps } from '@/forms/entry'
import { FullScreenModal } from '@/forms/tables/screens'
import { countedText, useTranslation } from '@/i18n'
import { useKioskMode } from '@/kiosk'
import { navigationRef, useAppNavigation } from '@/navigation'
import { useTheme } from '@/theme'

import { shownEvent } from '../events/eventColumns'
import type { EventsToLink } from '../events/EventsToLink'
import { linesOf } from '../recordLines'
import { EmbeddedEventFilter } from './EmbeddedEventFilter'
import { EmbeddedEventTableModal } from './EmbeddedEventTableModal'
import { useEmbeddedEvents } from './useEmbeddedEvents'
import { useFullTable } from './useFullTable'

/**
 * Counts lines of the table, not entries, as one entry can fill several lines.
 */
const PREVIEWED_LINES = 5

/** A field that links other entries: the first of them, and the ways to link more. */
export const EmbeddedEvent = observer(({ field, label, readOnly }: FieldInputProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const model = useEmbeddedEvents(field)
  const { columns, events, formIsReadOnly, startLinking, addNew } = model
  const { openTable, open, close } = useFullTable(field, (record) => addNew(false, record))
  const [choice, setChoice] = useState<EventsToLink | null>(null)
  const navigation = useAppNavigation()
  const { secureNavigation } = useKioskMode()

  const { value } = events
  const headers = useMemo(() => columns.map(({ header }) => header), [columns])
  const rows = useMemo(() => {
    // Each record has a line at least.
    const records = value.slice(0, PREVIEWED_LINES).map((record) => shownEvent(record, columns))
    // Cut a second time: the first slice spares work on entries that can't fit, this one trims
    // entries with several lines. Three entries of three lines each give nine lines, of which five
    // stay.
    const lines = linesOf(records, { onPress: open }).slice(0, PREVIEWED_LINES)
    // With nothing linked, one row of blank cells, one per column, stands below the headers.
    return lines.length > 0 ? lines.map(({ cells }) => cells) : [columns.map(() => '')]
  }, [columns, open, value])

  // Either the caller or the model can lock the field. Both buttons then go away, and the full
  // table gets the combined flag.
  const isReadOnly = readOnly || formIsReadOnly
  const choose = () => setChoice(startLinking())
  /** The list shows what others have written, at a kiosk to the coach alone. */
  const select = () =>
    secureNavigation(navigation, choose, () => {
      // Takes one screen off the stack before the choice opens, because the dialog is a modal
      // drawn by this component and not a route that could be pushed.
      navigationRef.goBack()
      choose()
    })
  return (
    <View style={applyStyle('gap-3')}>
      <Table
        horizontalScroll
        verticalScrollDisabled
        cellStyle={applyStyle('bg-accent-800')}
        headers={headers}
        rows={rows}
        variant="decorative"
      />
      {!isReadOnly && (
        <View style={applyStyle('flex-row gap-3')}>
          <Button
            rightIcon="unfold-more-horizontal"
            style={applyStyle('flex-1 w-auto px-2')}
            type="secondary"
            onPress={select}
          >
            {t('components.embedded-event.select')}
          </Button>
          <Button style={applyStyle('flex-1 w-auto px-2')} type="secondary" onPress={() => addNew(false)}>
            {t('components.embedded-event.add-new')}
          </Button>
        </View>
      )}
      <Body>{countedText(t, 'components.embedded-event.linked-events', value.length)}</Body>
      <FullScreenModal isOpen={openTable !== null} label={label}>
        {openTable && (
          <EmbeddedEventTableModal
            field={field}
            firstRecord={openTable.recordId}
            headers={headers}
            model={model}
            readOnly={isReadOnly}
            onPressClose={close}
          />
        )}
      </FullScreenModal>
      <FullScreenModal
        isTransparent
        isOpen={choice !== null}
        label={t('components.embedded-event.linking-modal.title')}
      >
        {choice && <EmbeddedEventFilter choice={choice} model={model} onDismiss={() => setChoice(null)} />}
      </FullScreenModal>
    </View>
  )
})
