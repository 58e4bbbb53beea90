import { memo } from 'react'

import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { CheckboxMark } from '../CheckboxMark'
import { RadioMark } from '../RadioMark'
import { Touchable } from '../Touchable'
import { isRecord, type TableCellData, textOf } from './cellData'

/** The state of a box in the index column. */
export interface CheckboxState {
  checked?: boolean | undefined
  disabled?: boolean | undefined
  /** Whom or what it chooses, where the row's first text doesn't say it. */
  name?: string | undefined
  testID?: string | undefined
}

type Row = readonly TableCellData[]

export interface IndexColumnProps {
  /** What stands to the left of the rows: their numbers, boxes to choose them by, or the caller's own cells. */
  indexColumn?: 'numbered' | 'checkbox' | 'radio' | 'custom' | undefined
  /** The index cell of a row, counted from 0. What it leaves out of a numbered one stays as it is. */
  indexProps?: ((row: Row, index: number) => TableCellData) | undefined
  /** The corner above the caller's own index cells. */
  headerProps?: TableCellData | undefined
  /** The first is that of the box above the others. Without states all boxes are ticked, and rest. */
  checkboxState?: readonly CheckboxState[] | undefined
  /** Told 0 for the box above the others, and the number of its row for any other. */
  onChangeCheckbox?: ((index: number) => void) | undefined
}

/** What the index column shows beside a row; the number 0 is its corner. */
export function indexCell(
  { indexColumn, indexProps, headerProps, checkboxState, onChangeCheckbox }: IndexColumnProps,
  row: Row,
  number: number,
): TableCellData {
  const own = number > 0 ? indexProps?.(row, number - 1) : headerProps
  switch (indexColumn) {
    case 'numbered': {
      if (number === 0) return ' '
      return isRecord(own) && own.value === undefined ? { value: String(number), ...own } : (own ?? String(number))
    }
    case 'checkbox':
    case 'radio': {
      if (number === 0 && indexColumn === 'radio') return ' '
      const state = checkboxState ? (checkboxState[number] ?? {}) : { checked: true }
      const onChange = checkboxState && onChangeCheckbox
      return <IndexBox kind={indexColumn} name={nameOf(row)} number={number} onChange={onChange} {...state} />
    }
    default:
      return own ?? ''
  }
}

const nameOf = (row: Row) => row.map(textOf).find(Boolean)

interface IndexBoxProps extends CheckboxState {
  kind: 'checkbox' | 'radio'
  /** Of what is chosen in the row. */
  name: string | undefined
  number: number
  onChange: ((index: number) => void) | undefined
}

/** A box in the index column. Callers with an index column of their own can put it there. */
export const IndexBox = memo(function IndexBox({
  kind,
  name,
  number,
  onChange,
  checked,
  disabled,
  testID,
}: IndexBoxProps) {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const isOn = checked ?? false
  return (
    <Touchable
      aria-checked={isOn}
      aria-label={number === 0 ? t('screens.create-report.select-all') : name}
      disabled={disabled === true || !onChange}
      hitSlop={applyStyle('inset-3')}
      role={kind}
      onPress={() => onChange?.(number)}
    >
      {kind === 'checkbox' ? (
        <CheckboxMark checked={isOn} disabled={disabled} testID={testID} />
      ) : (
        <RadioMark readOnly={disabled} selected={isOn} />
      )}
    </Touchable>
  )
})
