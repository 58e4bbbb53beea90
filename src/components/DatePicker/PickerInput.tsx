import { type PropsWithChildren, useRef } from 'react'
import { Keyboard, type StyleProp, View, type ViewStyle } from 'react-native'

import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { BottomSheet, type BottomSheetModal, type BottomSheetProps } from '../BottomSheet'
import { Button } from '../Button'
import { DropdownContainer, DropdownText } from '../Dropdown'
import { Icon, type IconName } from '../Icon'
import { useInputNotes } from '../InputNotes'

export interface PickerInputProps {
  /** Shown while there is no value. */
  placeholder?: string | undefined
  readOnly?: boolean | undefined
  hasError?: boolean | undefined
  /** What the value is. */
  'aria-label'?: string | undefined
  style?: StyleProp<ViewStyle>
  testID?: string | undefined
}

interface PickerProps extends PickerInputProps, PropsWithChildren {
  icon: IconName
  /** Empty while there is no value. */
  text: string
  sheetProps: Pick<BottomSheetProps, 'SheetComponent' | 'enableContentPanningGesture'>
  onOpen: () => void
  onConfirm: () => void
}

/** Any other combobox opens a list. */
const OPENS_SHEET: object = { 'aria-haspopup': 'dialog' }

/** A row with a value. A press opens a sheet with the picker for another, which counts once it is confirmed. */
export const PickerInput = ({
  icon,
  text,
  placeholder,
  readOnly = false,
  hasError = false,
  'aria-label': label,
  style,
  testID,
  sheetProps,
  onOpen,
  onConfirm,
  children,
}: PickerProps) => {
  const { applyStyle, getColor, getSize } = useTheme()
  const { t } = useTranslation()
  const notes = useInputNotes('combobox', label)
  const sheet = useRef<BottomSheetModal>(null)
  const open = () => {
    Keyboard.dismiss()
    onOpen()
    sheet.current?.present()
  }
  const confirm = () => {
    sheet.current?.close()
    onConfirm()
  }
  const shown = text || placeholder

  return (
    <>
      <DropdownContainer
        accessibilityValue={{ text: shown }}
        aria-expanded={false}
        disabled={readOnly}
        error={hasError}
        onPress={open}
        role="combobox"
        style={style}
        testID={testID}
        {...OPENS_SHEET}
        {...notes}
      >
        <Icon
          color={getColor(readOnly ? 'text-grayscale-600' : 'text-grayscale-400')}
          name={icon}
          size={getSize('text-xl')}
          style={applyStyle('mr-2')}
        />
        <DropdownText active={text !== ''} disabled={readOnly}>
          {shown}
        </DropdownText>
      </DropdownContainer>
      <BottomSheet
        aria-label={label || placeholder || text}
        bottomSheetRef={sheet}
        stackBehavior="push"
        {...sheetProps}
      >
        <View style={applyStyle('w-full max-w-md self-center px-4 pb-2')}>
          {children}
          <Button onPress={confirm} style={applyStyle('mt-4')}>
            {t('components.datepicker.confirm')}
          </Button>
          <Button onPress={() => sheet.current?.close()} style={applyStyle('mt-1 bg-transparent')} type="text">
            {t('components.datepicker.cancel')}
          </Button>
        </View>
      </BottomSheet>
    </>
  )
}
