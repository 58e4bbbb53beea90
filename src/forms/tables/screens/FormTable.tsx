/*
 * Shows the first rows of a form's table as a preview and opens the whole table in a full-screen
 * modal. A pressed cell opens it at that cell, the button below without one. Both go through the
 * same `opened` state, which the modal's close button sets back to null.
 */
import { observer } from 'mobx-react-lite'
import { useMemo, useState } from 'react'
import { View } from 'react-native'

import { Button, H3, Table } from '@/components'
import { type CellCoords, isList } from '@/forms/engine'
import { type TableItem, useFormRenderer, useFormState, useFormTranslator } from '@/forms/entry'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { FormCell } from '../FormCell'
import { FormTableModal } from './FormTableModal'
import { FullScreenModal } from './FullScreenModal'

const PREVIEWED_ROWS = 4

/** What a table of the form begins with, and the way into all of it. */
export const FormTable = observer(({ table }: { table: TableItem }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const translate = useFormTranslator()
  const { viewModel, isPreview } = useFormRenderer()
  const form = useFormState()
  // Null is closed, an empty object is open without a first cell, and `at` names the cell to begin
  // with.
  const [opened, setOpened] = useState<{ at?: CellCoords } | null>(null)

  const columns = useMemo(() => table.fields.filter(({ properties }) => properties.visibility !== 'Hidden'), [table])
  // The first field's list stands for the row count of the table. It is taken from all fields, not
  // from the visible columns, so a hidden first field counts too.
  const cells = form.values[table.fields[0]?.safeName ?? '']
  const rowCount = Math.min(isList(cells) ? cells.length : 0, PREVIEWED_ROWS)
  const rows = useMemo(() => {
    if (!viewModel) return []
    // An empty table still shows one blank row, whose cells open it.
    if (rowCount === 0) return [columns.map(() => ({ value: '', onPress: () => setOpened({}) }))]
    return Array.from({ length: rowCount }, (_, row) =>
      columns.map((field, column) => {
        const coords = { row, column }
        return new FormCell({ form, viewModel }, field, coords, { onPress: () => setOpened({ at: coords }) })
      }),
    )
  }, [columns, form, rowCount, viewModel])

  const { sectionName, tableCount } = table
  // Without a table count there is no heading, and the modal takes the edit text as its label.
  const title = tableCount && [t('components.table.title', { tableCount }), sectionName].filter(Boolean).join(' - ')
  return (
    <View style={applyStyle('py-2 gap-4')}>
      {title && <H3 role="heading">{title}</H3>}
      <Table
        horizontalScroll
        verticalScrollDisabled
        cellStyle={applyStyle('bg-accent-800')}
        headers={columns.map((field) => translate(field.translationKeys.name))}
        rows={rows}
        variant="decorative"
      />
      <Button style={applyStyle('w-1/2 self-center')} type="secondary" onPress={() => setOpened({})}>
        {t(isPreview ? 'components.table.open' : 'components.table.edit')}
      </Button>
      <FullScreenModal isOpen={opened !== null} label={title || t('components.table.edit')}>
        {opened && <FormTableModal firstCell={opened.at} table={table} onPressClose={() => setOpened(null)} />}
      </FullScreenModal>
    </View>
  )
})
