/*
 * Draws one table cell from plain data or from a record with handlers, icons and styles. `Cell`
 * compares props to skip needless renders, while the observer inside redraws when an observable
 * that was read during rendering changes. The shared content is built first and then put into a
 * plain view, or into a pressable that adds selection, a spoken label, an error frame and a status
 * dot.
 */
import { observer } from 'mobx-react-lite'
import { memo, type RefObject, useEffect, useRef } from 'react'
import { Platform, Pressable, type StyleProp, Text, View, type ViewInstance, type ViewStyle } from 'react-native'

import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { measureButton } from '../Dropdown'
import { Icon, type IconName } from '../Icon'
import { textStyles } from '../texts'
import { withoutLongPress } from '../withoutLongPress'
import { contentOf, isRecord, showsTheSame, type TableCellData, type TableCellRecord, textOf } from './cellData'
import { placeInGrid } from './useCellKeys'
import { sizeInCell } from './headings'
import { type CellKind, LARGEST_TEXT, LOOKS, type TableVariant } from './looks'

/** Refers to the box of the selected cell, as long as that exists. */
export type SelectedCell = RefObject<RefObject<ViewInstance | null> | null>

export interface CellProps {
  data: TableCellData
  variant: TableVariant
  kind: CellKind
  /** The index column included. */
  column: number
  width: number
  height: number
  /** Those that its text may take. */
  textLines: number
  /** Of every cell in the table. */
  cellStyle?: StyleProp<ViewStyle>
  isSelected?: boolean | undefined
  selectedCell?: SelectedCell | undefined
  /** What its column is called, and its row where that has a name. */
  columnName?: string | undefined
}

const LONG_PRESS_DELAY = 350
const NO_RECORD: TableCellRecord = {}

/**
 * The corner counts as header for the test ID, although `roleOf` gives it the role of an ordinary
 * cell.
 */
const isInHeader = (kind: CellKind) => kind === 'header' || kind === 'corner'

/** Only a browser knows cells. A phone says "button" for whatever can be pressed. */
const roleOf = (kind: CellKind, isPressable: boolean) => {
  if (Platform.OS !== 'web') return isPressable ? 'button' : 'none'
  // The corner says nothing of its column.
  return kind === 'header' ? 'columnheader' : 'gridcell'
}

const CellView = observer((cell: CellProps) => {
  const {
    data,
    variant,
    kind,
    column,
    width,
    height,
    textLines,
    cellStyle,
    isSelected = false,
    selectedCell,
    columnName,
  } = cell
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const box = useRef<ViewInstance>(null)
  // The ref itself is handed over, not what it holds: React empties it when the cell unmounts, so
  // its holder notices. Nothing is reset on deselection; the next selected cell overwrites the
  // entry.
  useEffect(() => {
    if (isSelected && selectedCell) selectedCell.current = box
  }, [isSelected, selectedCell])
  // Data that isn't a record falls back to one shared empty object, so every field below is simply
  // undefined.
  const record = isRecord(data) ? data : NO_RECORD
  // Read here and not when the press is drawn, or the cell wouldn't follow them.
  const { style, selectedStyle } = record
  const { onPress, onLongPress, error, statusColor, identifier, isSelectedHeader = false, testID } = record
  const content = contentOf(data)
  const text = textOf(data)
  // A long press alone is enough to make a cell pressable, but a corner stays plain even with
  // handlers.
  const isPressable = Boolean(onPress ?? onLongPress) && kind !== 'corner'

  const look = LOOKS[variant]
  const baseStyle = [applyStyle(`flex-row items-center ${look.box[kind]}`), { height, width }]
  // `column` counts from 0 and the grid from 1, so the first column gets `colindex` 1. Without a
  // `testID` of its own, a body cell showing "Sets 1" is found as "table-cell-Sets 1".
  const common = {
    ...placeInGrid({ colindex: column + 1 }),
    accessibilityRole: roleOf(kind, isPressable),
    testID: testID ?? `table-${isInHeader(kind) ? 'header' : 'cell'}-${text ?? ''}`,
  }
  const { leftIcon, rightIcon, textStyle } = record
  const usualStyle = applyStyle(`${textStyles.Body} ${look.text[kind]}`)
  const usualSize = Number(usualStyle.fontSize)
  // The left padding is taken off twice, for both sides: a width of 100 with a padding of 8 leaves
  // 84 for the text. Icons are not deducted.
  const room = width - 2 * Number(applyStyle(look.box[kind]).paddingLeft ?? 0)
  // Side icons come only with text; other content is drawn as it is. An empty string still counts
  // as text. A record can raise the number of lines but not lower it: `textLines` 2 with 3 in the
  // record gives 3, with 1 it stays 2.
  const children = (
    <>
      {text !== undefined && leftIcon && <LeftIcon icon={leftIcon} />}
      {text === undefined ? (
        content
      ) : (
        <Text
          maxFontSizeMultiplier={LARGEST_TEXT}
          numberOfLines={Math.max(textLines, record.textLines ?? 1)}
          style={[usualStyle, { fontSize: sizeInCell(text, usualSize, room, kind === 'header') }, textStyle]}
          testID={testID && `${testID}-textDom`}
        >
          {text}
        </Text>
      )}
      {text !== undefined && rightIcon}
      {identifier && variant !== 'decorative' && <CornerMark icon={identifier} />}
    </>
  )
  if (!isPressable) {
    return (
      <View {...common} style={[baseStyle, cellStyle, style]}>
        {children}
      </View>
    )
  }

  const isMarked = isSelected || isSelectedHeader
  // Empty parts drop out: column "Load", text "80" and error "Too high" are spoken as "Load, 80,
  // Too high". An error that is just `true` draws the frame but adds no words.
  const spoken = [record.name ?? columnName, text, typeof error === 'string' && error].filter(Boolean).join(', ')
  // Reports the middle of the cell's lower edge, measured at the time of the press: a box 100 wide
  // and 40 high at x 20, y 200 gives x 70, y 240.
  const reportPlace = () =>
    measureButton(box.current, (boxWidth, boxHeight, x, y) => onLongPress?.({ x: x + boxWidth / 2, y: y + boxHeight }))
  // Later styles win, so the cell's own `style` can override the selected look, `selectedStyle`
  // overrides both, and the pressed background comes last.
  return (
    <Pressable
      {...common}
      ref={box}
      accessibilityLabel={record['aria-label'] ?? (spoken || undefined)}
      aria-selected={isMarked}
      delayLongPress={LONG_PRESS_DELAY}
      {...(onLongPress && withoutLongPress(t('components.table.open-menu'), reportPlace))}
      onLongPress={onLongPress && reportPlace}
      onPress={onPress}
      style={({ pressed }) => [
        baseStyle,
        isSelected && applyStyle('border border-grayscale-100 bg-grayscale-900'),
        isSelectedHeader && applyStyle('border-b border-brand-500'),
        cellStyle,
        style,
        isMarked && selectedStyle,
        pressed && applyStyle('bg-grayscale-900'),
      ]}
    >
      {children}
      {Boolean(error) && <ErrorFrame isStrong={isSelected} />}
      {statusColor && <View style={[applyStyle('w-3 h-3 ml-2 rounded-full'), { backgroundColor: statusColor }]} />}
    </Pressable>
  )
})

const LeftIcon = ({ icon }: { icon: NonNullable<TableCellRecord['leftIcon']> }) => {
  const { applyStyle, getColor } = useTheme()
  if (typeof icon !== 'string') return icon
  return <Icon color={getColor('text-grayscale-300')} name={icon} size={16} style={applyStyle('mr-1')} />
}

const CornerMark = ({ icon }: { icon: IconName }) => {
  const { applyStyle, getColor } = useTheme()
  // A view without content whose two borders meet along a diagonal: the coloured left one fills
  // the upper left half, the transparent bottom one leaves the rest open.
  const triangle = {
    borderLeftWidth: 24,
    borderLeftColor: getColor('text-accent-500'),
    borderBottomWidth: 24,
    borderBottomColor: 'transparent',
  }
  return (
    <View pointerEvents="none" style={applyStyle('absolute top-0 left-0 w-6 h-6')}>
      <View style={[applyStyle('absolute top-0 left-0'), triangle]} />
      <Icon name={icon} size={12} />
    </View>
  )
}

/**
 * Laid over the cell so that the border takes no room from the text, and lets presses through to
 * the cell below.
 */
const ErrorFrame = ({ isStrong }: { isStrong: boolean }) => {
  const { applyStyle } = useTheme()
  const border = isStrong ? 'border-2 border-danger-500' : 'border border-danger-300'
  return <View pointerEvents="none" style={applyStyle(`absolute inset-0 ${border}`)} />
}

/** One cell. It is drawn again only when it shows something else. */
export const Cell = memo(CellView, ({ data: dataBefore, ...before }, { data, ...after }) => {
  // The data is compared apart from the other props, and only when those agree; a difference in
  // either draws the cell again.
  const isUnchanged = showsTheSame(before, after)
  return isUnchanged && showsTheSame(dataBefore, data)
})
