/*
 * Shows the linked entries of a field in a RecordTable and supplies what can be done with each:
 * view or edit, unlink, expand or collapse. Entries and actions come from the model that the
 * caller also uses, so both work on the same data. Only the list of expanded entries is state of
 * its own, and it is gone once the modal closes.
 */
import { observer } from 'mobx-react-lite'
import { useMemo, useState } from 'react'

import { Button, type TableProps } from '@/components'
import type { Field } from '@/forms/engine'
import { useFailureNotice } from '@/forms/entry'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { isCollapsible, shownEvent } from '../events/eventColumns'
import { RecordTable } from './RecordTable'
import type { useEmbeddedEvents } from './useEmbeddedEvents'

/**
 * The headers and onPressClose aren't used here but passed on to RecordTable with the remaining
 * props.
 */
interface EmbeddedEventTableModalProps extends Pick<TableProps, 'headers'> {
  field: Field
  model: ReturnType<typeof useEmbeddedEvents>
  firstRecord: number | undefined
  readOnly: boolean
  onPressClose: () => void
}

/** All entries that a field links. */
export const EmbeddedEventTableModal = observer(
  ({ field, model, firstRecord, readOnly, ...table }: EmbeddedEventTableModalProps) => {
    const { t } = useTranslation()
    const { applyStyle } = useTheme()
    const tellFailure = useFailureNotice()
    const { events, columns, formIsReadOnly, addNew, openRecord } = model
    const { value } = events
    // Ids of the entries shown in full. It begins empty, so each entry starts out collapsed.
    const [expanded, setExpanded] = useState<readonly number[]>([])
    const records = useMemo(
      () => value.map((record) => shownEvent(record, columns, expanded.includes(record.eventId ?? -1))),
      [columns, expanded, value],
    )

    // The first label follows formIsReadOnly, while unlinking follows readOnly. The two can
    // differ: if only the caller has locked the field, the entry is still offered for editing but
    // can't be unlinked.
    const actionsOf = (id: number) => [
      {
        text: t(formIsReadOnly ? 'components.embedded-event.view-event' : 'components.embedded-event.edit-event'),
        run: () => openRecord(id),
        opensForm: true,
      },
      ...(readOnly
        ? []
        : [
            {
              text: t('components.embedded-event.unlink'),
              // Without opensForm the table stays open. Once the entry has left the list,
              // RecordTable finds no row for it and dismisses the drawer.
              run: () => void events.unlinkEvent(id).catch(tellFailure),
            },
          ]),
    ]
    const expandButton = (id: number) => {
      const record = value.find(({ eventId }) => eventId === id)
      if (!record || !isCollapsible(record, columns)) return null
      // The list gets shorter only if the id was in it. From [3, 7], taking out 7 leaves [3], so 7
      // is expanded and a press stores [3]. Taking out 5 changes nothing, so 5 is collapsed and a
      // press stores [3, 7, 5].
      const others = expanded.filter((other) => other !== id)
      const isExpanded = others.length < expanded.length
      return (
        <Button
          style={applyStyle('w-auto')}
          type="secondary"
          onPress={() => setExpanded(isExpanded ? others : [...others, id])}
        >
          {t(
            isExpanded ? 'components.embedded-event.collapse-table-row' : 'components.embedded-event.expand-table-row',
          )}
        </Button>
      )
    }

    return (
      <RecordTable
        hasNumbers
        actionBarButtonOf={expandButton}
        actionsOf={actionsOf}
        addNew={
          readOnly
            ? undefined
            : { text: t('components.embedded-event.add-new'), run: () => addNew(true), opensForm: true }
        }
        firstRecord={firstRecord}
        records={records}
        title={field.embeddedFormSchema?.formName ?? ''}
        {...table}
      />
    )
  },
)
