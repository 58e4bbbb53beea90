import { useCallback } from 'react'

import { useTheme } from '@/theme'

import type { CellPlace } from '../recordLines'

/** Has the lines of a record read as one block, with one frame around all of them while the record is selected. */
export function useRecordLook() {
  const { getColor } = useTheme()
  return useCallback(
    ({ isFirstLine, isLastLine, isFirstColumn, isLastColumn }: CellPlace) => ({
      style: !isLastLine && { borderBottomColor: getColor('text-accent-800') },
      selectedStyle: {
        borderTopWidth: isFirstLine ? 1 : 0,
        borderBottomWidth: isLastLine ? 1 : 0,
        borderLeftWidth: isFirstColumn ? 1 : 0,
        ...(!isLastColumn && { borderRightColor: getColor('text-accent-600') }),
      },
    }),
    [getColor],
  )
}
