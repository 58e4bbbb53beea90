import { observer } from 'mobx-react-lite'
import { useCallback, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'
import { type ScrollViewInstance, View } from 'react-native'

import { Alert, type BottomSheetModal, ScreenContainer, SimpleListItem, Table } from '@/components'
import type { CellCoords } from '@/forms/engine'
import { columnMark, TableEditor } from '@/forms/tables'
import { TableDrawer, TableMenuView, useAboveDrawer } from '@/forms/tables/screens'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import type { TableItem } from '../../items'
import { useFormState } from '../../values'
import { Field } from '../form/Field'
import { useFormRenderer, useFormTranslator } from '../form/FormRendererProvider'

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

  const indexProps = useCallback((_row: unknown, row: number) => editor.indexCell(row), [editor])

  const openFirstCell = useEffectEvent(() => firstCell && editor.begin(firstCell))
  const tellCell = useEffectEvent(() => onGone(editor.activeCell))
  useEffect(() => {
    const timer = setTimeout(() => openFirstCell(), SLIDING)
    return () => {
      clearTimeout(timer)
      tellCell()
    }
  }, [])

  const addRows = (count: number) => {
    editor.addRows(count)
    setTimeout(() => grid.current?.scrollToEnd(), DRAWING)
  }
  const close = () => {
    onPressClose()
    form.validateForm()
  }

  const { addRowText } = table.masterFieldSettings
  return (
    <>
      <ScreenContainer showBackButton screenName={title} onPressBack={close}>
        <Table
          horizontalScroll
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

function useTableEditor(table: TableItem) {
  const openForm = useFormRenderer()
  const form = useFormState()
  const [editor] = useState(() => {
    const { viewModel } = openForm
    if (!viewModel) throw new Error('A table is edited in an open form')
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
  const translate = useFormTranslator()
  const sheet = useRef<BottomSheetModal>(null)
  const { activeCell, activeField } = editor

  const isEditing = activeCell !== undefined
  useEffect(() => {
    if (isEditing) sheet.current?.present()
  }, [isEditing])

  return (
    <TableDrawer
      activeCell={activeCell}
      addRow={addRows}
      bottomSheetRef={sheet}
      drawerHeight={drawerHeight}
      formItemType={activeField?.formItemType}
      maxRows={editor.rowCount}
      title={activeCell && activeField && `${translate(activeField.translationKeys.name)} (${activeCell.row + 1})`}
      onDismiss={() => editor.edit(undefined)}
      onNavigateCell={(coords) => editor.edit(coords)}
    >
      <CellInput editor={editor} />
    </TableDrawer>
  )
})

/**
 * Outside the grid, whose rows come and go. It follows the editor by itself: what is drawn again through the sheet comes
 * later, and the next key would still go into the cell before.
 */
const CellInput = observer(({ editor }: Pick<CellDrawerProps, 'editor'>) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { activeCell, activeField, nextCell } = editor
  if (!activeCell || !activeField) return null
  const isLocked = editor.isLocked(activeCell.row)
  return (
    <View style={applyStyle('px-4')}>
      {isLocked && <Alert icon="lock" title={t('components.table.locked-row-title')} type="warning" />}
      <Field
        key={`${activeField.name} ${activeCell.row}`}
        autoFocus
        coords={activeCell}
        field={activeField}
        readOnly={editor.isPreview || isLocked}
        onNext={nextCell && (() => editor.edit(nextCell))}
      />
    </View>
  )
})
