import { compareStructural, computed } from 'mobx'
import type { ViewStyle } from 'react-native'

import type { TableCellRecord } from '@/components'
import { type CellCoords, type Field, type FormViewModel, isEmpty, UPLOAD_FIELD_TYPES } from '@/forms/engine'
import {
  cellPath,
  fieldValue2TextConverter,
  type FormState,
  getError,
  getPerformanceStandardColor,
} from '@/forms/entry'

/** A form that is filled in. */
export interface OpenValues {
  form: FormState
  viewModel: FormViewModel
}

interface CellSettings extends Pick<TableCellRecord, 'onPress' | 'onLongPress'> {
  /** For those who hear it. */
  nameOf: () => string
  /** Its row is locked, or not in use yet. */
  isFaint?: () => boolean
  /** Shows a text while it is typed, before the form has it. */
  showsTyping?: boolean
}

export const FAINT: ViewStyle = { opacity: 0.5 }

/**
 * A cell of a grid that shows what an open form holds. It follows the form by itself: a change draws the cells that show
 * it, and neither its row nor the grid.
 */
export class FormCell implements TableCellRecord {
  readonly coords: CellCoords
  readonly testID: string
  readonly onPress: TableCellRecord['onPress']
  readonly onLongPress: TableCellRecord['onLongPress']
  private readonly shown: {
    get: () => Pick<TableCellRecord, 'name' | 'value' | 'error' | 'statusColor' | 'leftIcon' | 'style'>
  }

  constructor(
    open: OpenValues,
    field: Field,
    coords: CellCoords,
    { nameOf, onPress, onLongPress, isFaint, showsTyping }: CellSettings,
  ) {
    this.coords = coords
    this.testID = `form.table-cell.${field.name}`
    this.onPress = onPress
    this.onLongPress = onLongPress
    const looks = () => {
      const typed = showsTyping ? open.form.typedAt(cellPath(field.safeName, coords.row, coords.subrow)) : undefined
      const shown = looksOf(open, field, coords)
      return { ...shown, name: nameOf(), value: typed ?? shown.value, style: isFaint?.() ? FAINT : undefined }
    }
    this.shown = computed(looks, { equals: compareStructural })
  }

  get name() {
    return this.shown.get().name
  }

  get value() {
    return this.shown.get().value
  }

  get error() {
    return this.shown.get().error
  }

  get statusColor() {
    return this.shown.get().statusColor
  }

  get leftIcon() {
    return this.shown.get().leftIcon
  }

  get style() {
    return this.shown.get().style
  }
}

/** What is wrong with a cell, in words. */
export function errorAt({ form, viewModel }: OpenValues, { name }: Field, coords: CellCoords) {
  const { multiRowsFieldError, i18n } = viewModel
  return getError({ form, name, isTable: true, multiRowsFieldError, coords, t: i18n.t })
}

function looksOf(open: OpenValues, field: Field, coords: CellCoords) {
  const { form, viewModel } = open
  const { name, safeName, formItemType, properties } = field
  const value = form.valueAt(cellPath(safeName, coords.row, coords.subrow))
  const error = errorAt(open, field, coords)
  const performanceStandardRule = viewModel.performanceStandardRules[name]
  const isUpload = UPLOAD_FIELD_TYPES.includes(formItemType)
  return {
    value: fieldValue2TextConverter({ value, formItemType, properties }),
    error,
    statusColor: error
      ? undefined
      : getPerformanceStandardColor({ formItemType, performanceStandardRule, value, isTable: true }),
    leftIcon: isUpload && !error && !isEmpty(value) ? ('paperclip' as const) : undefined,
  }
}
