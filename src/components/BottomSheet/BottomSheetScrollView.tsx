import { BottomSheetScrollView as ScrollView } from '@gorhom/bottom-sheet'
import type { ComponentProps } from 'react'

/** What a sheet scrolls in when it can be higher than the window, as its `SheetComponent`. */
export const BottomSheetScrollView = (props: ComponentProps<typeof ScrollView>) => (
  <ScrollView keyboardShouldPersistTaps="handled" {...props} />
)
