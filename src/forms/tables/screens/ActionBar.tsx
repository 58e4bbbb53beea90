/*
 * Renders the bar with up to two parts: on one side what adds rows, on the other the arrows to the
 * neighbouring cells. The arrows get their targets from `neighbour` at each render and hand them
 * to the caller, which moves the active cell and passes it back in. The quantity of rows to add is
 * state of the bar itself; the caller learns of it only when the add button is pressed.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { View } from 'react-native'

import { Button, Icon, type IconName, TextArea, Touchable } from '@/components'
import { useFormRenderer } from '@/forms/entry'
import type { CellCoords } from '@/forms/engine'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { isCell, neighbour } from '../neighbour'

export interface ActionBarProps {
  /** The cell that is edited. */
  activeCell?: CellCoords | undefined
  /** With it, arrows lead to the cells above and below. */
  onNavigateCell?: ((coords: CellCoords) => void) | undefined
  /**
   * Left out, it counts as 0, and then no arrow leads into another row.
   */
  maxRows?: number | undefined
  /** Of the active cell's row, where rows have several lines. */
  maxSubrows?: number | undefined
  /** With it, any number of rows can be added at once. */
  addRow?: ((count: number) => void) | undefined
  /** Stands in the place of what adds rows. */
  actionBarButton?: ReactNode
}

/** Above the cell's input: what adds rows, and the way to the rows above and below. */
export const ActionBar = ({
  activeCell,
  onNavigateCell,
  maxRows = 0,
  maxSubrows,
  addRow,
  actionBarButton,
}: ActionBarProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const arrowTo = (step: -1 | 1, icon: IconName, label: string) => {
    // One result decides whether the arrow is disabled, dimmed, and where it leads. With 5 rows
    // and no subrows, row 4 has no target below; with 3 subrows, subrow 2 of row 2 leads to subrow
    // 0 of row 3.
    const target = neighbour(activeCell, step, { rows: maxRows, subrows: maxSubrows })
    return (
      <Touchable
        aria-label={label}
        disabled={!target}
        style={applyStyle(`w-11 h-11 items-center justify-center ${target ? '' : 'opacity-50'}`)}
        onPress={() => target && onNavigateCell?.(target)}
      >
        <Icon name={icon} />
      </Touchable>
    )
  }
  return (
    <View
      style={applyStyle(
        'flex-row items-center justify-between px-1 md:px-4 py-2 border-t border-accent-600 bg-accent-800',
      )}
      testID="form.drawer.action-bar"
    >
      {addRow ? <RowQuantity addRow={addRow} hasCell={isCell(activeCell)} /> : (actionBarButton ?? <View />)}
      {onNavigateCell && (
        <View style={applyStyle('flex-row')}>
          {arrowTo(-1, 'arrow-up', t('components.table.previous-row'))}
          {arrowTo(1, 'arrow-down', t('components.table.next-row'))}
        </View>
      )}
    </View>
  )
}

const TEST_ID = 'form.table-drawer.row-quantity'

interface RowQuantityProps {
  addRow: (count: number) => void
  hasCell: boolean
}

const RowQuantity = observer(({ addRow, hasCell }: RowQuantityProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { isGroupEntry } = useFormRenderer()
  // Null stands for an input without a number, so that it can be emptied while typing instead of
  // jumping back to 0.
  const [quantity, setQuantity] = useState<number | null>(0)
  // Both step buttons count from here, so after an emptied input "more" gives 1 and "fewer" does
  // nothing.
  const count = quantity ?? 0
  // The rows of a group entry belong to an athlete.
  const isReady = count > 0 && (hasCell || !isGroupEntry)

  const stepButton = (name: string, icon: IconName, label: string, step: () => void) => (
    <Button
      aria-label={label}
      style={applyStyle('w-11 h-11 px-0')}
      testID={`${TEST_ID}.${name}`}
      type="secondary"
      onPress={step}
    >
      <Icon name={icon} size={20} />
    </Button>
  )
  return (
    <View style={applyStyle('flex-row flex-shrink items-center gap-1 md:gap-2')}>
      {stepButton('subtraction', 'minus', t('components.table.fewer-rows'), () => count > 0 && setQuantity(count - 1))}
      <TextArea
        aria-label={t('components.table.row-count')}
        inputStyle={applyStyle('text-center')}
        keyboardType="number-pad"
        maxLength={2}
        style={applyStyle('w-12')}
        testID={`${TEST_ID}.text`}
        value={quantity === null ? '' : String(quantity)}
        onChangeText={(text) => setQuantity(/^\d+$/.test(text) ? Number(text) : null)}
      />
      {stepButton('addition', 'plus', t('components.table.more-rows'), () => setQuantity(count + 1))}
      <Button
        disabled={!isReady}
        style={applyStyle('flex-shrink w-auto min-h-11 px-1 md:px-2 py-0')}
        testID="form.table-drawer.add-rows"
        textStyle={applyStyle('text-xs md:text-sm')}
        onPress={() => {
          // `count` belongs to this render, so the reset doesn't change what is handed on: at 2,
          // the input goes back to 0 and `addRow` still gets 2.
          setQuantity(0)
          addRow(count)
        }}
      >
        {t('components.table.add-new-entries')}
      </Button>
    </View>
  )
})
