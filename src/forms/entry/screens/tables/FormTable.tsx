/*
 * Previews the first rows of a form's table, names its first wrong cell below them, and opens the
 * whole table in a full-screen modal. The one state `opened` drives the modal: a press on a
 * previewed cell or on the wrong-cell line also says where editing begins, while the button opens
 * the table without a cell. When the modal's content goes away, it hands back the cell it was at,
 * so that the table resumes there if it is still open.
 */
import { observer } from 'mobx-react-lite'
import { useMemo, useState } from 'react'
import { View } from 'react-native'

import { Button, FieldErrorText, H3, Icon, Table, Touchable, useReturn } from '@/components'
import { type CellCoords, type Field, isList } from '@/forms/engine'
import { firstWrongCell, FormCell, nameInTable, tableTitle } from '@/forms/tables'
import { FullScreenModal } from '@/forms/tables/screens'
import { useTranslation } from '@/i18n'
import { device } from '@/platform/device'
import { useTheme } from '@/theme'

import type { TableItem } from '../../items'
import { useFormState } from '../../values'
import { useFormRenderer, useFormTranslator } from '../form/FormRendererProvider'
import { withName } from '../form/useFirstError'
import { FormTableModal } from './FormTableModal'

/**
 * A table of 10 rows previews rows 0 to 3, one of 2 rows shows both.
 */
const PREVIEWED_ROWS = 4

/** From this size of texts on, a button needs its whole line. */
const LARGE = 1.5

interface WrongCellProps {
  columns: readonly Field[]
  onPress: (coords: CellCoords) => void
}

/** Names the first cell that is wrong, and leads there: it can be anywhere in the table. */
const WrongCell = observer(({ columns, onPress }: WrongCellProps) => {
  const { applyStyle, getColor } = useTheme()
  const { t } = useTranslation()
  const translate = useFormTranslator()
  const openForm = useFormRenderer()
  const { viewModel } = openForm
  const form = useFormState()
  // The wanted field is known by its form key, so this line answers for any column of the table.
  const isWanted = columns.some(({ safeName }) => safeName === openForm.wantedField)
  const { view, name } = useReturn(isWanted, () => openForm.setWantedField(null))
  const wrong = viewModel && firstWrongCell({ form, viewModel }, columns)
  // Stands below all hooks, which have to run in the same order on each drawing.
  if (!wrong) return null
  const { coords, field, error } = wrong
  const message = withName(error, translate(field.translationKeys.name))
  return (
    <View ref={view}>
      <Touchable ref={name} style={applyStyle('flex-row items-center min-h-11')} onPress={() => onPress(coords)}>
        <FieldErrorText
          comesIntoView
          error={t('components.table.wrong-row', { rowNumber: coords.row + 1, error: message })}
          style={applyStyle('flex-1')}
        />
        <Icon color={getColor('text-danger-400')} name="chevron-right" />
      </Touchable>
    </View>
  )
})

/** What a table of the form begins with, and the way into all of it. */
export const FormTable = observer(({ table }: { table: TableItem }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const translate = useFormTranslator()
  const { viewModel, isPreview } = useFormRenderer()
  const form = useFormState()
  // null is closed, `{}` is open without a cell, and `{ at }` is open at that cell.
  const [opened, setOpened] = useState<{ at?: CellCoords | undefined } | null>(null)

  // Headers, cells and the search for a wrong cell all use this list, so the `column` of a
  // coordinate counts visible columns only.
  const columns = useMemo(() => table.fields.filter(({ properties }) => properties.visibility !== 'Hidden'), [table])
  // The length of the first field's list stands for the number of rows, even if that field is
  // hidden.
  const cells = form.values[table.fields[0]?.safeName ?? '']
  const rowCount = Math.min(isList(cells) ? cells.length : 0, PREVIEWED_ROWS)
  // Depends on the row count and not on the texts: a change in the first column draws this
  // component again, but builds no new cells.
  const rows = useMemo(() => {
    if (!viewModel) return []
    // An empty table still gets one blank line to press. It opens without a cell, as there is no
    // row 0 to edit yet.
    if (rowCount === 0) return [columns.map(() => ({ value: '', onPress: () => setOpened({}) }))]
    return Array.from({ length: rowCount }, (_, row) =>
      columns.map((field, column) => {
        const coords = { row, column }
        return new FormCell({ form, viewModel }, field, coords, {
          nameOf: () => nameInTable({ form, viewModel }, { field, coords, columns }).spoken,
          onPress: () => setOpened({ at: coords }),
        })
      }),
    )
  }, [columns, form, rowCount, viewModel])

  const { section, tableCount } = table
  const { name: sectionKey } = section.translationKeys
  // With a count and a section name, the title joins both with a dash. Without a count it is the
  // section's name alone, and without a section name it is `tableTitle` alone.
  const sectionName = sectionKey && translate(sectionKey)
  // A section's only table has its name.
  const name = [(tableCount || !sectionName) && tableTitle(t, tableCount), sectionName].filter(Boolean).join(' - ')
  const openText = t(isPreview ? 'components.table.open' : 'components.table.edit')
  return (
    <View style={applyStyle('py-2 gap-4')}>
      {tableCount && <H3 role="heading">{name}</H3>}
      <Table
        horizontalScroll
        verticalScrollDisabled
        cellStyle={applyStyle('bg-accent-800')}
        aria-label={name}
        headers={columns.map((field) => translate(field.translationKeys.name))}
        rows={rows}
        variant="decorative"
      />
      <WrongCell columns={columns} onPress={(coords) => setOpened({ at: coords })} />
      <Button
        aria-label={`${openText}, ${name}`}
        style={device.fontScale < LARGE && applyStyle('w-1/2 self-center')}
        type="secondary"
        onPress={() => setOpened({})}
      >
        {openText}
      </Button>
      <FullScreenModal isOpen={opened !== null} label={name}>
        {opened && (
          <FormTableModal
            firstCell={opened.at}
            title={name}
            table={table}
            onGone={(at) => setOpened((still) => still && { at })}
            onPressClose={() => setOpened(null)}
          />
        )}
      </FullScreenModal>
    </View>
  )
})
