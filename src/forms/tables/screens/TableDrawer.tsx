import { observer } from 'mobx-react-lite'
import type { ComponentProps, ReactNode } from 'react'
import { useWindowDimensions, View } from 'react-native'
import { type SharedValue, useAnimatedReaction, useSharedValue } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { ArrivalCover, BottomSheet, BottomSheetView, Column, SheetPartScrollView } from '@/components'
import { fieldType } from '@/forms/engine'
import { useFormRenderer } from '@/forms/entry'
import { useTranslation } from '@/i18n'
import { useComingKeyboard } from '@/platform/keyboard'
import { useTheme } from '@/theme'

import { ActionBar, type ActionBarProps } from './ActionBar'

interface TableDrawerProps extends ActionBarProps, Omit<ComponentProps<typeof BottomSheet>, 'aria-label'> {
  /** All that the title and what stands below it say together. */
  'aria-label'?: string | undefined
  /** How much of the table the drawer covers, lifted by the keyboard or not. The table keeps that free below its last row. */
  drawerHeight: SharedValue<number>
  actionBarHeight?: SharedValue<number> | undefined
  showActionBar?: boolean | undefined
  /** Stands above the action bar. */
  actionBarExtra?: ReactNode
  /** Of the field that is edited. */
  formItemType?: string | undefined
}

/** Of the window. The rest still shows the row that is edited. */
const LONG_CONTENT_SHARE = 0.5

/**
 * Edits the cells of a full-screen table, which stays in sight and in use above it. Its caller presents it, and decides
 * in `onDismiss` whether its close button puts it away or only ends the editing.
 */
export const TableDrawer = observer(
  ({
    title,
    'aria-label': label,
    drawerHeight,
    actionBarHeight,
    onDismiss,
    activeCell,
    onNavigateCell,
    maxRows,
    maxSubrows,
    addRow,
    actionBarButton,
    showActionBar = true,
    actionBarExtra,
    formItemType,
    children,
    ...sheet
  }: TableDrawerProps) => {
    const { applyStyle } = useTheme()
    const { t } = useTranslation()
    const { bottom } = useSafeAreaInsets()
    const { scrollEnabled } = useFormRenderer()
    const { height } = useWindowDimensions()
    const scrolls = isLong(formItemType)
    const ownHeight = useSharedValue(0)
    const keyboardHeight = useComingKeyboard()
    const content = <Column>{children}</Column>
    useAnimatedReaction(
      () => (ownHeight.get() === 0 ? 0 : ownHeight.get() + Math.max(bottom, keyboardHeight.get())),
      (covered) => drawerHeight.set(covered),
    )

    return (
      <BottomSheet
        // Its content scrolls by itself.
        SheetComponent={BottomSheetView}
        {...(title ? { title, 'aria-label': label ?? title } : { 'aria-label': t('components.table.edit') })}
        backdropComponent={null}
        // The drawer can't be dragged anywhere. Switched with the scrolling, this would make its content anew, and shrink a
        // figure that has just been enlarged.
        enableContentPanningGesture={false}
        enableOverDrag={false}
        enablePanDownToClose={false}
        fillsWidth
        handleComponent={null}
        headerPrefix={
          (showActionBar || actionBarExtra) && (
            <View
              style={applyStyle('w-full')}
              onLayout={({ nativeEvent }) => actionBarHeight?.set(nativeEvent.layout.height)}
            >
              {actionBarExtra}
              {showActionBar && (
                <ActionBar {...{ activeCell, onNavigateCell, maxRows, maxSubrows, addRow, actionBarButton }} />
              )}
              {/* It rises to where the cell was pressed, and sinks to where its editor was closed. */}
              <ArrivalCover key={String(activeCell === undefined)} />
            </View>
          )
        }
        headerVariant="alternate"
        sheetContentStyle={applyStyle('pb-2')}
        onDismiss={() => {
          ownHeight.set(0)
          onDismiss?.()
        }}
        onLayout={({ nativeEvent }) => ownHeight.set(nativeEvent.layout.height)}
        {...sheet}
      >
        {scrolls ? (
          <SheetPartScrollView
            nestedScrollEnabled
            scrollEnabled={scrollEnabled}
            style={{ maxHeight: height * LONG_CONTENT_SHARE }}
          >
            {content}
          </SheetPartScrollView>
        ) : (
          content
        )}
      </BottomSheet>
    )
  },
)

/** Figures of the body and lists of choices can be higher than the screen. */
function isLong(formItemType: string | undefined) {
  const holds = fieldType(formItemType)?.holds
  return holds === 'areas' || holds === 'osicsInjuries' || holds === 'choices' || formItemType === 'Single Selection'
}
