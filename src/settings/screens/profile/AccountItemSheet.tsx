import type { ComponentType, RefObject } from 'react'
import { View } from 'react-native'

import { BottomSheet, type BottomSheetModal, Button, firstPress } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

export interface ItemSheetProps<Item> {
  /** Nothing for a new one. */
  item: Item | undefined
  onSubmit: (item: Item) => void
}

export type ItemChange = 'add' | 'remove' | 'update'

interface AccountItemSheetProps<Item> {
  sheet: RefObject<BottomSheetModal | null>
  title: string
  items: readonly Item[]
  /** Of the one that is changed; behind the last for a new one. */
  index: number
  Content: ComponentType<ItemSheetProps<Item>>
  onChange: (items: Item[], change: ItemChange) => void
}

/** Where one address or phone number is added, changed or removed. */
export const AccountItemSheet = <Item,>({
  sheet,
  title,
  items,
  index,
  Content,
  onChange,
}: AccountItemSheetProps<Item>) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const item = items[index]
  // Closed first: a second press would add it twice.
  const change = (changed: Item[], kind: ItemChange) => {
    sheet.current?.close()
    onChange(changed, kind)
  }
  return (
    <BottomSheet bottomSheetRef={sheet} handleComponent={null} headerVariant="alternate" title={title}>
      <Content
        item={item}
        onSubmit={(saved) => change(item ? items.with(index, saved) : [...items, saved], item ? 'update' : 'add')}
      />
      {item && (
        <View style={applyStyle('px-4 pb-4')}>
          <Button
            testID="remove-item"
            type="secondary"
            onPress={firstPress(() => change(items.toSpliced(index, 1), 'remove'))}
          >
            {t('screens.profile.remove')}
          </Button>
        </View>
      )}
    </BottomSheet>
  )
}
