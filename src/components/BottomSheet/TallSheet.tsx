import { View } from 'react-native'

import { useTheme } from '@/theme'

import { BottomSheet, type BottomSheetProps } from './BottomSheet'

/** A sheet of a fixed height, whatever it holds. Its content fills it: a long list ends above the button below it. */
export const TallSheet = ({ height = '90%', ...sheet }: BottomSheetProps & { height?: `${number}%` }) => {
  const { applyStyle } = useTheme()
  const fill = applyStyle('flex-1')
  return (
    <BottomSheet
      SheetComponent={View}
      enableContentPanningGesture={false}
      enableOverDrag={false}
      sheetContentProps={{ style: fill }}
      sheetContentStyle={fill}
      showSeparator={false}
      snapPoints={[height]}
      {...sheet}
    />
  )
}
