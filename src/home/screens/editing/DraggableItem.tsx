import type { ComponentProps } from 'react'
import { View } from 'react-native'

import { DragDecorator, type DraggableRow, SimpleListItem } from '@/components'
import { useTheme } from '@/theme'

type DraggableItemProps = ComponentProps<typeof SimpleListItem> & Pick<DraggableRow<unknown>, 'drag' | 'isActive'>

/**
 * A row that a long press or its handle takes up. A short press adds or removes it: what is added comes last, so that
 * those who can't drag get any order, too.
 */
export const DraggableItem = ({ drag, isActive, ...item }: DraggableItemProps) => {
  const { applyStyle } = useTheme()
  return (
    <DragDecorator>
      <View style={applyStyle('pb-2')}>
        <SimpleListItem
          disabled={isActive}
          rightIconName="drag-vertical"
          {...(isActive && { activeOpacity: 1 })}
          {...item}
          onLongPress={drag}
          onRightIconPress={drag}
        />
      </View>
    </DragDecorator>
  )
}
