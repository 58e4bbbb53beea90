import { type ReactNode, useCallback, useEffect, useMemo, useRef, useState } from 'react'
import { View } from 'react-native'

import { type BottomSheetModal, Button, ScreenContainer, SimpleListItem, Table, type TableProps } from '@/components'
import { TableDrawer, useAboveDrawer } from '@/forms/tables/screens'
import { useTheme } from '@/theme'

import { linesOf, type ShownRecord } from '../recordLines'
import { useRecordLook } from './useRecordLook'

/** Something that the user can do with a record, or to get another one. */
export interface RecordAction {
  text: string
  run: () => void
  /** It opens a form, and the table makes way. */
  opensForm?: boolean
}

interface RecordTableProps extends Pick<TableProps, 'headers' | 'widthArr'> {
  title: string
  records: readonly ShownRecord[]
  hasNumbers?: boolean
  /** The record that is selected at first. */
  firstRecord: number | undefined
  /** Stands below the last record. */
  addNew?: RecordAction | undefined
  actionsOf: (recordId: number) => readonly RecordAction[]
  /** Stands beside the arrows that lead from record to record. Without it there are none. */
  actionBarButtonOf?: (recordId: number) => ReactNode
  onPressClose: () => void
}

/** How long a screen takes to slide in. */
const SLIDING = 500

/** The records of a field over the whole screen. One is selected as a whole, and its actions stand in a drawer. */
export const RecordTable = ({
  title,
  headers,
  widthArr,
  records,
  hasNumbers = false,
  firstRecord,
  addNew,
  actionsOf,
  actionBarButtonOf,
  onPressClose,
}: RecordTableProps) => {
  const { applyStyle } = useTheme()
  const lookOf = useRecordLook()
  const { aboveDrawer, drawerHeight } = useAboveDrawer()
  const [selectedId, select] = useState<number>()
  const [isLeaving, setLeaving] = useState(false)

  const row = records.findIndex(({ id }) => id !== null && id === selectedId)
  const activeId = row < 0 ? undefined : selectedId
  const activeCell = useMemo(() => (row < 0 ? undefined : { row, column: 0 }), [row])
  const firstText = records[row]?.lines[0]?.[0]?.value
  const sheet = useSheetWhile(activeId !== undefined)

  useEffect(() => {
    const timer = setTimeout(() => select((selected) => selected ?? firstRecord), SLIDING)
    return () => clearTimeout(timer)
  }, [firstRecord])

  const lines = useMemo(() => linesOf(records, { onPress: select, lookOf }), [lookOf, records])
  const rows = useMemo(() => lines.map(({ cells }) => cells), [lines])
  const numberOf = useCallback(
    (_: unknown, index: number) => {
      const { cells = [], row: record = 0, subrow } = lines[index] ?? {}
      const [first] = cells
      return { value: subrow === 0 ? String(record + 1) : '', style: first?.style, onPress: first?.onPress }
    },
    [lines],
  )

  /** The form slides in beneath the table, so that nobody sees the one below in between. */
  const press = ({ run, opensForm = false }: RecordAction) => {
    if (isLeaving) return
    run()
    if (!opensForm) return
    setLeaving(true)
    setTimeout(onPressClose, SLIDING)
  }

  return (
    <>
      <ScreenContainer showBackButton screenName={title} onPressBack={onPressClose}>
        <Table
          enableRowSelectionMode
          horizontalScroll
          showEmptyTableHeader
          activeCell={activeCell}
          footer={
            addNew && (
              <SimpleListItem leftIconName="plus" title={addNew.text} type="message" onPress={() => press(addNew)} />
            )
          }
          headers={headers}
          indexColumn={hasNumbers ? 'numbered' : undefined}
          indexProps={numberOf}
          rows={rows}
          style={aboveDrawer}
          testID="embedded.table"
          widthArr={widthArr}
        />
      </ScreenContainer>
      <TableDrawer
        actionBarButton={activeId !== undefined && actionBarButtonOf?.(activeId)}
        activeCell={activeCell}
        bottomSheetRef={sheet}
        drawerHeight={drawerHeight}
        maxRows={records.length}
        showActionBar={actionBarButtonOf !== undefined}
        subtitle={typeof firstText === 'string' ? firstText : undefined}
        title={title}
        onDismiss={() => select(undefined)}
        onNavigateCell={(cell) => select(records[cell.row]?.id ?? undefined)}
      >
        <View style={applyStyle('px-4 py-2 gap-3')}>
          {activeId !== undefined &&
            actionsOf(activeId).map((action) => (
              <Button key={action.text} disabled={isLeaving} type="secondary" onPress={() => press(action)}>
                {action.text}
              </Button>
            ))}
        </View>
      </TableDrawer>
    </>
  )
}

/** The sheet is open just as long as there is something to show in it. */
function useSheetWhile(isOpen: boolean) {
  const sheet = useRef<BottomSheetModal>(null)
  const wasOpen = useRef(false)
  useEffect(() => {
    if (isOpen) sheet.current?.present()
    // One that is dismissed before it was ever open would never open.
    else if (wasOpen.current) sheet.current?.dismiss()
    wasOpen.current = isOpen
  }, [isOpen])
  return sheet
}
