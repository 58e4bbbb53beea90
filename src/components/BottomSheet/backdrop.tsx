import { BottomSheetBackdrop, type BottomSheetBackdropProps } from '@gorhom/bottom-sheet'
import { type ReactNode, useCallback } from 'react'
import { Platform } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { ArrivalCover } from '../ArrivalCover'

const whileOpen = { appearsOnIndex: 0, disappearsOnIndex: -1 }

/** In a browser it's silent: no key could press it, and Escape closes the sheet. */
const silent = { accessible: false, accessibilityLabel: null, accessibilityRole: null }

const Dimmer = (props: BottomSheetBackdropProps) => {
  const { t } = useTranslation()
  const close = t('screens.home.close')
  const spoken = Platform.OS === 'web' ? silent : { accessibilityHint: close, accessibilityLabel: close }
  return <BottomSheetBackdrop {...props} {...whileOpen} {...spoken} opacity={0.8} />
}

/** Continues the sheet's colour below it, where the system keeps room for its own gestures. */
const BottomStrip = ({ margin, ...props }: BottomSheetBackdropProps & { margin: number }) => {
  const { getColor } = useTheme()
  const { bottom } = useSafeAreaInsets()
  if (bottom === 0) return null
  const strip = {
    backgroundColor: getColor('bg-accent-700'),
    height: bottom,
    left: margin,
    right: margin,
    top: 'auto',
  } as const
  return (
    <BottomSheetBackdrop {...props} {...whileOpen} accessible={false} opacity={1} pressBehavior="none" style={strip} />
  )
}

/**
 * What lies between the screen and a sheet: the given element, or a layer that dims the screen and closes the sheet. `margin`
 * is what the sheet leaves free at its sides.
 */
export const useBackdrop = (given: ReactNode, margin: number) =>
  useCallback(
    (props: BottomSheetBackdropProps) => (
      <>
        {given === undefined ? (
          <>
            <Dimmer {...props} />
            <ArrivalCover />
          </>
        ) : (
          given
        )}
        <BottomStrip {...props} margin={margin} />
      </>
    ),
    [given, margin],
  )
