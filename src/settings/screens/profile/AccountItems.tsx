/*
 * Draws a list whose items can be dragged into another order, with one sheet for adding, editing
 * and removing them. It keeps no copy of the items: each change goes to onChange as a complete new
 * array, and the list follows when the parent passes that array back. All items share the sheet,
 * and `index` says which of them it shows.
 */
import { type ComponentProps, type ComponentType, useRef, useState } from 'react'
import { View } from 'react-native'

import {
  AnimatedDraggableFlatList,
  Body,
  type BottomSheetModal,
  DragDecorator,
  H2,
  Icon,
  ListItem,
  TextLink,
  Touchable,
} from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { AccountItemSheet, type ItemChange, type ItemSheetProps } from './AccountItemSheet'

interface AccountItemsProps<Item> {
  title: string
  addText: string
  emptyText: string
  addTitle: string
  /** Of the sheet for the item with this number. */
  editTitle: (index: number) => string
  items: readonly Item[]
  /**
   * The title may be undefined, for an item whose type has no name.
   */
  describe: (item: Item) => { title: string | undefined; description: string }
  /**
   * Takes away the link for adding and the drag handles, and disables the rows, so neither the
   * sheet nor a drag can be started.
   */
  readOnly: boolean
  Sheet: ComponentType<ItemSheetProps<Item>>
  /** Without a change, they only have another order. */
  onChange: (items: Item[], change?: ItemChange) => void
  scrollableRef: ComponentProps<typeof AnimatedDraggableFlatList>['scrollableRef']
}

/** The addresses or phone numbers of an account, in their user's order. */
export const AccountItems = <Item,>({
  title,
  addText,
  emptyText,
  addTitle,
  editTitle,
  items,
  describe,
  readOnly,
  Sheet,
  onChange,
  scrollableRef,
}: AccountItemsProps<Item>) => {
  const { applyStyle, getColor } = useTheme()
  const { t } = useTranslation()
  const sheet = useRef<BottomSheetModal>(null)
  // Stays at the last opened position after the sheet closes; `open` sets it anew each time.
  const [index, setIndex] = useState(0)
  // Of three items, the second opens with position 1 and the title for number 2. The link for
  // adding passes 3, which is not below the length, so the sheet gets addTitle and no item.
  const open = (position: number) => {
    setIndex(position)
    sheet.current?.present()
  }

  // getIndex is called on the press and not while rendering, so it gives the row's present
  // position even after a drag. An item dropped where it started has equal `from` and `to`, and
  // onChange isn't called.
  return (
    <View style={applyStyle('pt-8')}>
      <View style={applyStyle('flex-row flex-wrap items-center justify-between gap-x-4 pb-3')}>
        <H2>{title}</H2>
        {!readOnly && (
          <Body>
            <TextLink role="button" onPress={() => open(items.length)}>
              {addText}
            </TextLink>
          </Body>
        )}
      </View>
      {items.length === 0 && <Body>{emptyText}</Body>}
      <AnimatedDraggableFlatList
        data={items}
        renderItem={({ item, drag, getIndex, isActive }) => (
          <DragDecorator>
            <ListItem
              {...describe(item)}
              disabled={readOnly || isActive}
              rightElement="custom"
              rightElementValue={
                readOnly ? null : (
                  <Touchable
                    aria-label={t('components.drag-handle')}
                    delayPressIn={0}
                    hitSlop={applyStyle('inset-3')}
                    onPressIn={drag}
                  >
                    <Icon color={getColor('text-grayscale-400')} name="drag-vertical" size={24} />
                  </Touchable>
                )
              }
              style={applyStyle('mb-2')}
              onLongPress={drag}
              onPress={() => open(getIndex())}
            />
          </DragDecorator>
        )}
        {...(scrollableRef && { scrollableRef })}
        onDragEnd={({ data, from, to }) => from !== to && onChange(data)}
      />
      <AccountItemSheet
        Content={Sheet}
        index={index}
        items={items}
        sheet={sheet}
        title={index < items.length ? editTitle(index + 1) : addTitle}
        onChange={onChange}
      />
    </View>
  )
}
