import { BottomSheetScrollView as WholeSheet } from '@gorhom/bottom-sheet'
import { ScrollView, type ScrollViewProps } from 'react-native'

import { useInputInSight } from './useInputInSight'

/** What a sheet scrolls in when it is higher than the window. */
export const BottomSheetScrollView = ({ onLayout, children, ...props }: ScrollViewProps) => (
  <WholeSheet {...useInputInSight(onLayout)} {...props}>
    {children}
  </WholeSheet>
)

/** Scrolls a part of a sheet, while the rest of it stays. */
export const SheetPartScrollView = ({ onLayout, ...props }: ScrollViewProps) => (
  <ScrollView {...useInputInSight(onLayout)} {...props} />
)
