import { createContext, type PropsWithChildren, type ReactNode, useContext, useState } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import {
  GestureDetector,
  GestureStateManager,
  type GestureTouchEvent,
  useManualGesture,
} from 'react-native-gesture-handler'
import Animated, {
  type SharedValue,
  useAnimatedReaction,
  useAnimatedStyle,
  useSharedValue,
} from 'react-native-reanimated'
import Sortable, { type SortableGridProps, useDragContext, useItemContext } from 'react-native-sortables'
import { scheduleOnRN, scheduleOnUI } from 'react-native-worklets'

import { followKeys } from './followKeys'

export interface DraggableRow<Item> {
  item: Item
  getIndex: () => number
  /** Takes up the row under the finger. Call it for a long press of the row, and when a finger is put on its handle. */
  drag: () => void
  /** The row is being dragged: it should take no presses. */
  isActive: boolean
}

interface AnimatedDraggableFlatListProps<Item> {
  data: readonly Item[]
  /** A key must go with its item to a new place. Items without one are told apart as objects. */
  keyExtractor?: (item: Item) => string
  renderItem: (row: DraggableRow<Item>) => ReactNode
  /** `data` holds the items in their new order. */
  onDragEnd: (change: { data: Item[]; from: number; to: number }) => void
  /** The scrolling view around the list. It scrolls along when a row is dragged to its edge. */
  scrollableRef?: SortableGridProps<Item>['scrollableRef']
  style?: StyleProp<ViewStyle>
  testID?: string
}

const ignore = () => {
  'worklet'
}

interface ListedRow {
  key: string
  draw: (row: Omit<DraggableRow<unknown>, 'item'>) => ReactNode
}

/**
 * The grid hands a row's changes on a drawing later, when an input in it would already have its old text back. A Japanese
 * keyboard, which still works on what is typed, then typed all of it again.
 */
const NewestRows = createContext<readonly ListedRow[]>([])

const Row = ({ index, given }: { index: number; given: ListedRow }) => {
  const { itemKey, isActive: isActiveValue, activationAnimationProgress } = useItemContext()
  // One that goes is no longer among them.
  const { draw } = useContext(NewestRows).find(({ key }) => key === itemKey) ?? given
  // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- the row only hands it back to the list
  const progress = activationAnimationProgress as SharedValue<number>
  const { handleTouchStart, handleTouchesMove, handleDragEnd } = useDragContext()
  const [isActive, setActive] = useState(false)
  const lastTouch = useSharedValue<GestureTouchEvent | null>(null)
  const isTakenUp = useSharedValue(false)

  useAnimatedReaction(
    () => isActiveValue.value,
    (now, before) => {
      if (now !== (before ?? false)) scheduleOnRN(setActive, now)
    },
  )

  const release = () => {
    'worklet'
    lastTouch.value = null
    isTakenUp.value = false
    handleDragEnd(itemKey, progress)
  }

  const gesture = useManualGesture({
    onTouchesDown: (event) => {
      'worklet'
      lastTouch.value = event
    },
    onTouchesMove: (event) => {
      'worklet'
      lastTouch.value = event
      if (!isTakenUp.value) return
      // From now on neither the row's own presses nor the scrolling view around it get this touch.
      GestureStateManager.activate(event.handlerTag)
      handleTouchesMove(event, ignore)
    },
    onTouchesUp: (event) => {
      'worklet'
      release()
      GestureStateManager.deactivate(event.handlerTag)
    },
    onTouchesCancel: release,
  })

  const drag = () =>
    scheduleOnUI(() => {
      'worklet'
      if (!lastTouch.value || isTakenUp.value) return
      isTakenUp.value = true
      handleTouchStart(lastTouch.value, itemKey, progress, ignore, ignore)
    })

  return (
    <GestureDetector gesture={gesture} touchAction="pan-y">
      <View collapsable={false}>{draw({ getIndex: () => index, drag, isActive })}</View>
    </GestureDetector>
  )
}

/** A list whose rows can be dragged to another place. It is as high as its rows and leaves scrolling to what is around it. */
export const AnimatedDraggableFlatList = <Item,>({
  data,
  keyExtractor,
  renderItem,
  onDragEnd,
  scrollableRef,
  style,
  testID,
}: AnimatedDraggableFlatListProps<Item>) => {
  const [known, setKnown] = useState(() => followKeys<Item>({ items: [], keys: [], given: 0 }, data))
  const followed = known.items === data ? known : followKeys(known, data)
  if (followed !== known) setKnown(followed)

  const rows = data.map((item, index) => ({
    item,
    key: keyExtractor ? keyExtractor(item) : (followed.keys[index] ?? String(index)),
    draw: (row: Omit<DraggableRow<Item>, 'item'>) => renderItem({ ...row, item }),
  }))

  return (
    <NewestRows value={rows}>
      <View style={style} testID={testID}>
        <Sortable.Grid
          activeItemScale={1}
          // The rows bring their own way of being taken up, which then needs no delay.
          customHandle
          data={rows}
          dragActivationDelay={0}
          enableActiveItemSnap={false}
          inactiveItemOpacity={1}
          keyExtractor={({ key }) => key}
          overDrag="none"
          renderItem={({ item, index }) => <Row given={item} index={index} />}
          {...(scrollableRef && { scrollableRef })}
          onDragEnd={({ data: sorted, fromIndex: from, toIndex: to }) =>
            onDragEnd({ data: sorted.map(({ item }) => item), from, to })
          }
        />
      </View>
    </NewestRows>
  )
}

/** Lifts a row of the list above the others while it's being dragged. */
export const DragDecorator = ({ children }: PropsWithChildren) => {
  const { activationAnimationProgress } = useItemContext()
  const lifted = useAnimatedStyle(() => ({ transform: [{ scale: 1 + activationAnimationProgress.value * 0.03 }] }))
  return <Animated.View style={lifted}>{children}</Animated.View>
}
