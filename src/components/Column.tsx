import { View } from 'react-native'

import { styled } from '@/theme'

/** In points. On wide windows, rows, fields and buttons keep a length that the eye can follow. */
export const COLUMN_WIDTH = 672

/** The same as classes, for content that scrolls. */
export const COLUMN = `w-full max-w-[${COLUMN_WIDTH}px] self-center`

/** Stands in the middle of a wide window. `ScreenContainer` and `BottomSheet` hold their content to the same width. */
export const Column = styled(View, COLUMN)
