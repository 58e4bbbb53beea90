/*
 * Draws the options of a dropdown as a scrolling list, and the search field that narrows it. What
 * is typed goes out through setFilter, and the filter comes back in as a prop beside the options
 * to draw, so nothing is filtered here. Presses go out through onPressOption in the same way, and
 * which rows are chosen is likewise told from outside.
 */
import { FlashList, type FlashListRef, type ListRenderItem } from '@shopify/flash-list'
import { useRef, useState } from 'react'
import { type AccessibilityRole, Platform, View } from 'react-native'

import { useTranslation } from '@/i18n'
import { styled, useTheme } from '@/theme'

import { closesKeyboard } from '../closeKeyboard'
import { DelayedSearchBar } from '../DelayedSearchBar'
import { Icon } from '../Icon'
import { Body } from '../texts'
import { Touchable } from '../Touchable'
import { useFound } from '../useFound'
import type { DropdownOption } from './options'

const FILTER_PAUSE = 200

interface OptionFilterProps {
  filter: string
  setFilter: (text: string) => void
}

/** The list follows shortly after the last key. */
export const OptionFilter = ({ filter, setFilter }: OptionFilterProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  // Holds on to the first filter: what setFilter sends round while someone types doesn't change
  // the field's default value.
  const [start] = useState(filter)
  return (
    <DelayedSearchBar
      defaultValue={start}
      pause={FILTER_PAUSE}
      placeholder={t('screens.recent-activity.search')}
      style={applyStyle('m-2')}
      onSearch={setFilter}
    />
  )
}

interface OptionRowProps {
  option: DropdownOption
  role: AccessibilityRole
  isChosen: boolean
  onPress: () => void
}

const Row = styled(Touchable, 'flex-row items-center min-h-12 px-3 py-2', { isChosen: 'bg-grayscale-900' })

/**
 * A menu item has no checked state, so aria-checked is left out for it. For other roles optionKeys
 * reads it: the first arrow key goes to the topmost drawn row that is checked, or else to the
 * topmost row.
 */
const OptionRow = ({
  option: { disabled = false, icon, iconColor, label, subLabel, style },
  role,
  isChosen,
  onPress,
}: OptionRowProps) => {
  const { applyStyle, getColor, getSize } = useTheme()
  const size = getSize('text-xl')
  return (
    <Row
      aria-checked={role === 'menuitem' ? undefined : isChosen}
      disabled={disabled}
      isChosen={isChosen}
      onPress={onPress}
      role={role}
      // The list cuts off what is drawn around a row.
      style={[{ outlineOffset: -2 }, style]}
    >
      {icon && (
        <Icon color={iconColor ?? getColor('text-grayscale-400')} name={icon} size={size} style={applyStyle('mr-3')} />
      )}
      <View style={applyStyle('flex-1')}>
        <Body
          style={applyStyle(
            `text-base md:text-lg ${disabled ? 'text-grayscale-500' : 'text-grayscale-100'} ${isChosen ? 'font-semibold' : ''}`,
          )}
        >
          {label}
        </Body>
        {subLabel ? <Body style={applyStyle('italic')}>{subLabel}</Body> : null}
      </View>
      {isChosen && <Icon color={getColor('text-grayscale-100')} name="check" size={size} style={applyStyle('ml-3')} />}
    </Row>
  )
}

/**
 * keyboardShouldPersistTaps comes after the spread so that this value wins. With 'handled', a tap
 * on a row counts as a press while the keyboard is open, instead of only closing it.
 */
const keyboard = {
  ...closesKeyboard,
  keyboardShouldPersistTaps: 'handled',
  // A browser gives the focus to the list when it opens, unless a search stands above it.
  tabIndex: 0,
} as const

interface OptionListProps<Option extends DropdownOption> {
  'aria-label': string | undefined
  name: string
  options: readonly Option[]
  /**
   * The first value decides where the list starts.
   */
  chosen: readonly (string | number)[]
  filter: string
  /** What all of them may take up. */
  maxHeight: number
  /** Of each row. */
  role: AccessibilityRole
  onPressOption: (option: Option) => void
  /**
   * Replaces the usual row, so onPressOption and the check marks no longer reach what is drawn.
   */
  renderItem: ListRenderItem<Option> | undefined
}

/**
 * Brings the middle of the chosen row to the middle of the list: with a maxHeight of 320 the
 * offset is 24 - 160 = -136, which leaves the row 136 below the top edge.
 */
const HALF_A_ROW = 24

/** As high as its options, as far as there is room. It starts at what is chosen. */
export const OptionList = <Option extends DropdownOption>({
  'aria-label': label,
  name,
  options,
  chosen,
  filter,
  maxHeight,
  role,
  onPressOption,
  renderItem,
}: OptionListProps<Option>) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const list = useRef<FlashListRef<Option>>(null)
  // Starts at the full room and becomes the height of the content after each layout. Three rows of
  // 48 give 144; twenty give 960, which flex-shrink cuts down to the room there is.
  const [height, setHeight] = useState(maxHeight)
  // Belongs to the options of the first render, so the index is used only under that same filter.
  // It is -1 when nothing is chosen.
  const [start] = useState(() => ({ filter, index: options.findIndex(({ value }) => value === chosen[0]) }))

  // Stands before the early return, as hooks must run in the same order on each render, also when
  // no option is left.
  useFound(filter, options.length)

  if (options.length === 0) {
    return (
      <Body role="status" style={applyStyle('p-4')}>
        {t('components.dropdown.empty-options')}
      </Body>
    )
  }
  return (
    <FlashList
      {...keyboard}
      ref={list}
      // A browser gives it the focus, and says these.
      {...(Platform.OS === 'web' && { 'aria-label': label, role: role === 'menuitem' ? 'menu' : 'group' })}
      // What is found is shown from its beginning.
      key={filter}
      data={options}
      indicatorStyle="white"
      initialScrollIndex={filter === start.filter && start.index > 0 ? start.index : undefined}
      initialScrollIndexParams={{ viewOffset: HALF_A_ROW - maxHeight / 2 }}
      keyExtractor={({ value }) => `${name}_${value}`}
      renderItem={
        renderItem ??
        (({ item }) => (
          <OptionRow
            isChosen={chosen.includes(item.value)}
            onPress={() => onPressOption(item)}
            option={item}
            role={role}
          />
        ))
      }
      style={[applyStyle('flex-grow-0 flex-shrink'), { flexBasis: height }]}
      onCommitLayoutEffect={() => setHeight(list.current?.getChildContainerDimensions().height ?? maxHeight)}
    />
  )
}
