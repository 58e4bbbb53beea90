/*
 * Draws a row that shows a value as text and ties it to a PickerSheet whose content the caller
 * supplies. Pressing the row presents the sheet through a ref, and the sheet's own buttons close
 * it through the same ref. The value is not held here: the caller prepares its draft in onOpen and
 * takes it over in onConfirm. The sheet's title is the label, or else the placeholder, or else the
 * text.
 */
import { useRef } from 'react'
import { Keyboard, type StyleProp, type ViewStyle } from 'react-native'

import { useTheme } from '@/theme'

import type { BottomSheetModal } from '../BottomSheet'
import { DropdownContainer, DropdownText, ErrorMark } from '../Dropdown'
import { Icon, type IconName } from '../Icon'
import { useInputNotes } from '../InputNotes'
import { PickerSheet, type PickerSheetProps } from './PickerSheet'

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

interface PickerProps extends PickerInputProps, Pick<PickerSheetProps, 'sheetProps' | 'onConfirm' | 'children'> {
  icon: IconName
  /** Empty while there is no value. */
  text: string
  onOpen: () => void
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
  const notes = useInputNotes('combobox', label)
  const sheet = useRef<BottomSheetModal>(null)
  // onOpen comes before present, so that the caller resets its draft before the sheet is asked to
  // show it.
  const open = () => {
    Keyboard.dismiss()
    onOpen()
    sheet.current?.present()
  }
  // An empty text gives way to the placeholder, such as HH:MM, but a read-only row stays blank,
  // since nothing can be picked there.
  const shown = text || (readOnly ? '' : placeholder)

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
        {hasError && <ErrorMark />}
      </DropdownContainer>
      <PickerSheet
        bottomSheetRef={sheet}
        label={label || placeholder || text}
        onConfirm={onConfirm}
        sheetProps={sheetProps}
      >
        {children}
      </PickerSheet>
    </>
  )
}
