/*
 * Wraps a picker in a bottom sheet with a confirm and a cancel button. Both close the sheet
 * through the ref that the caller owns, and only confirm goes on to call onConfirm. What was
 * picked is not passed along, so the caller has to keep it.
 */
import type { PropsWithChildren, RefObject } from 'react'
import { View } from 'react-native'

import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { BottomSheet, type BottomSheetModal, type BottomSheetProps } from '../BottomSheet'
import { Button } from '../Button'

export interface PickerSheetProps extends PropsWithChildren {
  bottomSheetRef: RefObject<BottomSheetModal | null>
  /** What is picked. */
  label: string
  /**
   * Spread after the fixed props of BottomSheet. A picker that is dragged itself, like the time
   * wheels, uses it to turn off panning by the content.
   */
  sheetProps?: Pick<BottomSheetProps, 'SheetComponent' | 'enableContentPanningGesture' | 'onDismiss'> | undefined
  onConfirm: () => void
}

/** A sheet with a picker. What is picked there counts once it is confirmed. */
export const PickerSheet = ({ bottomSheetRef, label, sheetProps, onConfirm, children }: PickerSheetProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const close = () => bottomSheetRef.current?.close()
  const confirm = () => {
    close()
    onConfirm()
  }
  return (
    <BottomSheet
      bottomSheetRef={bottomSheetRef}
      stackBehavior="push"
      title={label}
      titleStyle={applyStyle('w-full max-w-md self-center')}
      {...sheetProps}
    >
      <View style={applyStyle('w-full max-w-md self-center px-4 pb-2')}>
        {children}
        <Button onPress={confirm} style={applyStyle('mt-4')}>
          {t('components.datepicker.confirm')}
        </Button>
        <Button onPress={close} style={applyStyle('mt-1 bg-transparent')} type="text">
          {t('components.datepicker.cancel')}
        </Button>
      </View>
    </BottomSheet>
  )
}
