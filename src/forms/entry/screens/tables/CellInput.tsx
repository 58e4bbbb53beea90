import { observer } from 'mobx-react-lite'
import { useEffect, useRef } from 'react'
import { type HostInstance, View, type ViewInstance } from 'react-native'

import { Alert, enter } from '@/components'
import type { CellCoords, Field as FormField } from '@/forms/engine'
import type { CellName } from '@/forms/tables'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { Field } from '../form/Field'

/** A grid of which one cell is edited. */
interface EditedGrid {
  readonly activeCell: CellCoords | undefined
  readonly activeField: FormField | undefined
  readonly activeName: CellName | undefined
  readonly nextCell: CellCoords | undefined
  readonly isPreview: boolean
  /** The cell's row can't be changed any more. */
  readonly isActiveLocked?: boolean
  edit: (coords: CellCoords | undefined) => void
}

/**
 * Outside the grid, whose lines come and go. It follows the grid by itself: what is drawn again through the sheet comes
 * later, and the next key would still go into the cell before.
 */
export const CellInput = observer(({ grid }: { grid: EditedGrid }) => {
  const { activeCell, activeField } = grid
  if (!activeCell || !activeField) return null
  const { row, subrow } = activeCell
  return (
    <OneCellInput key={`${activeField.name} ${row} ${subrow}`} coords={activeCell} field={activeField} grid={grid} />
  )
})

interface OneCellProps {
  grid: EditedGrid
  coords: CellCoords
  field: FormField
}

const OneCellInput = observer(({ grid, coords, field }: OneCellProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { activeName, nextCell, isPreview, isActiveLocked = false } = grid
  const view = useRef<ViewInstance>(null)
  // Only what is typed in takes the focus by itself.
  useEffect(() => enter(view.current), [])
  // Pressed again, the cell brings the keyboard back.
  const focused = useRef<HostInstance>(null)
  useEffect(() => focused.current?.focus(), [coords])
  return (
    <View
      ref={view}
      style={applyStyle('px-4')}
      onFocus={({ target }) => {
        focused.current = typeof target === 'object' ? target : null
      }}
    >
      {isActiveLocked && <Alert icon="lock" title={t('components.table.locked-row-title')} type="warning" />}
      <Field
        autoFocus
        coords={coords}
        field={field}
        name={activeName?.spoken}
        readOnly={isPreview || isActiveLocked}
        onNext={nextCell && (() => grid.edit(nextCell))}
      />
    </View>
  )
})
