/*
 * Fills in one form for several athletes at once, in a grid whose cells are edited in a drawer
 * below it. A `GroupGrid`, made once per mount, is shared by the table, the drawer, the tabs and
 * the menu: a tab selects what the table shows, and the drawer moves the active cell. After a
 * save, the first wrong cell is looked up there and opened once nothing covers the screen. While a
 * cell is edited with little room, the notices above the table and the tabs step aside together.
 */
import { observer } from 'mobx-react-lite'
import { useCallback, useEffect, useMemo, useRef, useState } from 'react'
import { ScrollView, View } from 'react-native'
import type { SharedValue } from 'react-native-reanimated'

import {
  ArrivalCover,
  Body,
  type BottomSheetModal,
  BottomSheetModalProvider,
  Table,
  Touchable,
  useRoomToType,
  useWhenUncovered,
} from '@/components'
import { columnMark, GroupGrid, type GroupTab } from '@/forms/tables'
import { TableDrawer, TableMenuView, useAboveDrawer } from '@/forms/tables/screens'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { useFormState } from '../../values'
import { EntryDateTime } from '../form/EntryDateTime'
import { FormerAnswers } from '../form/FormerAnswers'
import { useFormRenderer } from '../form/FormRendererProvider'
import { ConnectionNotice } from '../form/SubmitButton'
import { useAthleteNames } from '../form/useAthleteNames'
import { useFirstError } from '../form/useFirstError'
import { CellInput } from './CellInput'

/** One form for all athletes of a group: a grid with a line for each of them, over the drawer that its cells are edited in. */
export const GroupEntryList = observer(() => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const openForm = useFormRenderer()
  const grid = useGroupGrid()
  const { aboveDrawer, drawerHeight } = useAboveDrawer()
  const { tab, lines, rows } = grid
  const makesWay = useMakesWay(grid)
  const whenUncovered = useWhenUncovered()
  useFirstError(openForm.saving, () => {
    // Looked up right away, because its field is returned below; only the move to the cell waits.
    const wrong = grid.showFirstError()
    // The sheet that has started the save still slides away. Until it's gone, somebody can have gone to another cell.
    whenUncovered(() => grid.activeCell ?? grid.edit(wrong?.coords))
    return wrong?.field
  })

  // The athletes' names come first, so a column of the tab stands one place further right than in
  // `tab.columns`. Without a tab, the names are the only column.
  const headers = useMemo(
    () => [
      t('screens.form.athlete'),
      ...(tab?.columns ?? []).map(({ name, formItemType }) => ({ value: name, identifier: columnMark(formItemType) })),
    ],
    [t, tab],
  )
  // `Number` because a style's width can also be a text. A class with a width such as '50%' would
  // give NaN here.
  const widths = useMemo(() => [0, Number(applyStyle('w-36 md:w-56').width)], [applyStyle])
  // The number comes from the line itself and not from its place. A place without a line gives an
  // empty text.
  const indexProps = useCallback((_row: unknown, line: number) => lines[line]?.index ?? '', [lines])

  return (
    // Of its own: the drawer stays with this screen when another one covers it, and sees the form.
    <BottomSheetModalProvider>
      <View style={applyStyle('flex-1')} testID="form-list-group">
        {!makesWay && (
          <View style={applyStyle('px-4 py-3')}>
            <FormerAnswers />
            <EntryDateTime disabled={grid.isPreview} />
            <ConnectionNotice />
          </View>
        )}
        <Table
          // Each tab begins at its first cell.
          key={tab && grid.tabs.indexOf(tab)}
          horizontalScroll
          aria-label={tab?.name}
          activeCell={grid.activeCell}
          emptyMessage={t(tab?.table ? 'screens.form.empty-table' : 'screens.form.empty-section')}
          // So that the last line doesn't touch the drawer.
          footer={<View style={applyStyle('h-6')} />}
          headers={headers}
          indexColumn="numbered"
          indexProps={indexProps}
          pinnedColumn={0}
          rows={rows}
          scrollEnabled={!grid.menu.isOpen}
          style={aboveDrawer}
          testID="form.group-table"
          widthArr={widths}
        />
        {/* Its rows have moved. */}
        <ArrivalCover key={String(makesWay)} />
      </View>
      <CellDrawer drawerHeight={drawerHeight} grid={grid} />
      <TableMenuView menu={grid.menu} />
    </BottomSheetModalProvider>
  )
})

/** For a few athletes with the cell's editor below them, and nothing else. */
const LITTLE_ROOM = 600

/**
 * The hook has to stand before `&&`: behind the check for a cell it would be skipped on some
 * drawings, which React doesn't allow. With a room of 500 this is true while a cell is active,
 * with 600 it is false either way.
 */
const useMakesWay = ({ activeCell }: GroupGrid) => useRoomToType() < LITTLE_ROOM && activeCell !== undefined

function useGroupGrid() {
  const { t } = useTranslation()
  const openForm = useFormRenderer()
  const form = useFormState()
  const nameOf = useAthleteNames()
  // Made on the first drawing and kept, as it holds the selected tab and the active cell.
  const [grid] = useState(() => {
    const { viewModel } = openForm
    if (!viewModel) throw new Error('A grid is filled in with an open form')
    const { userIds } = viewModel.params
    // Athletes are counted by their place in `userIds`: with the ids 12 and 15, athlete 1 is
    // missing if the refusals contain 15. A place without an id is looked up as -1.
    const isMissing = (athlete: number) => {
      // Read on each call, so the answer follows the latest save. Only a partly saved outcome has
      // refusals to look into; after any other, nobody counts as missing.
      const outcome = openForm.saving?.outcome
      return outcome?.name === 'partlySaved' && outcome.refusals.has(userIds?.[athlete] ?? -1)
    }
    return new GroupGrid({
      form,
      viewModel,
      athletes: {
        count: userIds?.length ?? 0,
        nameOf,
        errorOf: (athlete) => (isMissing(athlete) ? t('screens.form.not-saved') : undefined),
      },
      isPreview: () => openForm.isPreview,
    })
  })
  return grid
}

interface CellDrawerProps {
  grid: GroupGrid
  /**
   * From the same hook as the table's style, so that the table and the drawer go by one value.
   */
  drawerHeight: SharedValue<number>
}

/** It stays, for its tabs: without a cell to edit, it shows nothing else. */
const CellDrawer = observer(({ grid, drawerHeight }: CellDrawerProps) => {
  const sheet = useRef<BottomSheetModal>(null)
  const { activeCell, activeField, activeName, tab } = grid
  const makesWay = useMakesWay(grid)
  // Presented once, after the first drawing has set the ref, and without waiting for an active
  // cell.
  useEffect(() => sheet.current?.present(), [])

  // Rows can be added only under a tab with a table, and not in a preview. Otherwise the drawer
  // gets no function for it.
  const canAdd = tab?.table !== undefined && !grid.isPreview
  return (
    <TableDrawer
      aria-label={activeName?.spoken}
      actionBarExtra={!makesWay && <Tabs grid={grid} />}
      activeCell={activeCell}
      addRow={canAdd ? (count) => grid.addRows(count) : undefined}
      bottomSheetRef={sheet}
      drawerHeight={drawerHeight}
      formItemType={activeField?.formItemType}
      maxRows={grid.athleteCount}
      maxSubrows={grid.activeRowCount}
      showActionBar={tab?.table !== undefined}
      subtitle={activeName?.subtitle}
      title={activeName?.title}
      onDismiss={() => grid.edit(undefined)}
      onNavigateCell={(coords) => grid.edit(coords)}
    >
      <CellInput grid={grid} />
    </TableDrawer>
  )
})

/**
 * With the keyboard up, a tap on a tab counts at once instead of only closing the keyboard. The
 * selected tab is found by identity, so two tabs with the same name aren't both marked.
 */
const Tabs = observer(({ grid }: Pick<CellDrawerProps, 'grid'>) => {
  const { applyStyle } = useTheme()
  return (
    <ScrollView
      horizontal
      keyboardShouldPersistTaps="handled"
      role="tablist"
      showsHorizontalScrollIndicator={false}
      style={applyStyle('border-t border-accent-600 bg-accent-800')}
    >
      {grid.tabs.map((tab, place) => (
        // oxlint-disable-next-line react/no-array-index-key -- the tabs stay as they are, and sections can share a name
        <TabButton key={place} isSelected={tab === grid.tab} tab={tab} onPress={() => grid.select(tab)} />
      ))}
    </ScrollView>
  )
})

/**
 * Shows the tab's `label` but is read out by its `name`. It needs no observer for the selection,
 * which comes in as a prop from `Tabs`.
 */
const TabButton = ({ tab, isSelected, onPress }: { tab: GroupTab; isSelected: boolean; onPress: () => void }) => {
  const { applyStyle } = useTheme()
  const look = isSelected ? 'border-b-2 border-brand-500 bg-accent-700' : ''
  return (
    <Touchable
      aria-label={tab.name}
      aria-selected={isSelected}
      role="tab"
      style={applyStyle(`h-11 px-4 justify-center ${look}`)}
      onPress={onPress}
    >
      <Body style={applyStyle(isSelected ? 'text-grayscale-50' : 'text-grayscale-300')}>{tab.label}</Body>
    </Touchable>
  )
}
