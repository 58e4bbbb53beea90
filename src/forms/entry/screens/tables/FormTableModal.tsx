/*
 * Shows one table of the form in full, with a drawer that holds the input of the active cell. A
 * single `TableEditor`, made once per mount, is the state that the grid, the drawer and the menu
 * share: the drawer moves the active cell through it, and the grid draws its rows. Editing begins
 * by a timer after the screen has slid in. On unmount the cell that was active last goes back to
 * the caller.
 */
import { observer } from 'mobx-react-lite'
import { useCallback, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'
import type { ScrollViewInstance } from 'react-native'

import { type BottomSheetModal, ScreenContainer, SimpleListItem, Table } from '@/components'
import type { CellCoords } from '@/forms/engine'
import { columnMark, TableEditor } from '@/forms/tables'
import { TableDrawer, TableMenuView, useAboveDrawer } from '@/forms/tables/screens'
import { useTranslation } from '@/i18n'

import type { TableItem } from '../../items'
import { useFormState } from '../../values'
import { useFormRenderer } from '../form/FormRendererProvider'
import { useIsToBeAnswered } from '../inputs/useIsToBeAnswered'
import { CellInput } from './CellInput'

interface FormTableModalProps {
  title: string
  table: TableItem
  /** The cell that is edited at first. */
  firstCell: CellCoords | undefined
  onPressClose: () => void
  /** The table has made way for another screen, or was closed. Gives the cell that was edited. */
  onGone: (cell: CellCoords | undefined) => void
}

/** How long the screen takes to slide in, and new rows to stand there. */
const SLIDING = 500
const DRAWING = 200

/** A table of the form in full, where its rows are filled in. */
export const FormTableModal = observer(({ title, table, firstCell, onPressClose, onGone }: FormTableModalProps) => {
  const { t } = useTranslation()
  const form = useFormState()
  const editor = useTableEditor(table)
  const grid = useRef<ScrollViewInstance>(null)
  const { aboveDrawer, drawerHeight } = useAboveDrawer()
  const headers = useMemo(
    () => editor.columns.map(({ name, formItemType }) => ({ value: name, identifier: columnMark(formItemType) })),
    [editor],
  )

  // Keeps its identity as long as the editor does, so the table isn't handed a new function on
  // each drawing.
  const indexProps = useCallback((_row: unknown, row: number) => editor.indexCell(row), [editor])

  // As an effect event it reads the latest `firstCell`, though the effect below runs only on
  // mount.
  const openFirstCell = useEffectEvent(() => firstCell && editor.begin(firstCell))
  // Asks for the active cell at the moment of leaving. A value caught on mount would miss every
  // move since then.
  const tellCell = useEffectEvent(() => onGone(editor.activeCell))
  useEffect(() => {
    // Cleared on unmount, so that a table closed within these 500 ms doesn't begin to edit
    // afterwards.
    const timer = setTimeout(() => openFirstCell(), SLIDING)
    return () => {
      clearTimeout(timer)
      tellCell()
    }
  }, [])

  // Scrolling waits until the new rows are drawn, as it would otherwise stop at the old end. If
  // the table is gone by then, the ref is empty and nothing happens.
  const addRows = (count: number) => {
    editor.addRows(count)
    setTimeout(() => grid.current?.scrollToEnd(), DRAWING)
  }
  // The caller's state is null before the unmount reports its cell, so that report can't open the
  // table again. The check then fills in the errors of the whole form, not just of this table.
  const close = () => {
    onPressClose()
    form.validateForm()
  }

  // The text 'Add Row' counts as none given: the translated text takes its place, while any other
  // text is shown as it is.
  const { addRowText } = table.masterFieldSettings
  return (
    <>
      <ScreenContainer showBackButton screenName={title} onPressBack={close}>
        <Table
          horizontalScroll
          aria-label={title}
          showEmptyTableHeader
          activeCell={editor.activeCell}
          footer={
            editor.canAddRows ? (
              <SimpleListItem
                leftIconName="plus"
                title={addRowText && addRowText !== 'Add Row' ? addRowText : t('components.table.add-new-entry')}
                type="message"
                onPress={() => addRows(1)}
              />
            ) : undefined
          }
          headers={headers}
          indexColumn="numbered"
          indexProps={indexProps}
          rows={editor.rows}
          scrollEnabled={!editor.menu.isOpen}
          style={aboveDrawer}
          testID="form.table"
          verticalScrollRef={grid}
        />
      </ScreenContainer>
      <CellDrawer addRows={editor.canAddRows ? addRows : undefined} drawerHeight={drawerHeight} editor={editor} />
      <TableMenuView menu={editor.menu} />
    </>
  )
})

/**
 * The lazy initial state makes the editor on the first drawing only, since its active cell has to
 * outlast later ones. Another `table` passed to the same mount would therefore not reach it.
 */
function useTableEditor(table: TableItem) {
  const openForm = useFormRenderer()
  const form = useFormState()
  const [editor] = useState(() => {
    const { viewModel } = openForm
    if (!viewModel) throw new Error('A table is edited in an open form')
    // A function, so that the editor can ask for the present state instead of keeping the one it
    // was made with.
    const isPreview = () => openForm.isPreview
    return new TableEditor({ form, viewModel, table, isPreview })
  })
  return editor
}

interface CellDrawerProps extends Pick<Parameters<typeof TableDrawer>[0], 'drawerHeight'> {
  editor: TableEditor
  addRows: ((count: number) => void) | undefined
}

const CellDrawer = observer(({ editor, addRows, drawerHeight }: CellDrawerProps) => {
  const sheet = useRef<BottomSheetModal>(null)
  const { activeCell, activeField, activeName } = editor

  const isToBeAnswered = useIsToBeAnswered(activeField)
  // Once open it stays, without a cell as well: asked for again while its content grows, it would close where motion is reduced.
  const [isOpen, setOpen] = useState(false)
  // Set while drawing: React draws again at once, and the check of `isOpen` ends this after one
  // round.
  if (activeCell && !isOpen) setOpen(true)
  // Runs again only when `isOpen` changes, so going from cell to cell doesn't present the sheet
  // anew.
  useEffect(() => {
    if (isOpen) sheet.current?.present()
  }, [isOpen])

  return (
    <TableDrawer
      aria-label={activeName?.spoken}
      activeCell={activeCell}
      addRow={addRows}
      bottomSheetRef={sheet}
      drawerHeight={drawerHeight}
      formItemType={activeField?.formItemType}
      maxRows={editor.rowCount}
      title={activeName && (isToBeAnswered ? `${activeName.title} *` : activeName.title)}
      onDismiss={() => editor.edit(undefined)}
      onNavigateCell={(coords) => editor.edit(coords)}
    >
      <CellInput grid={editor} />
    </TableDrawer>
  )
})
