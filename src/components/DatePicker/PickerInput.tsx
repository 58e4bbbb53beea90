import { type ComponentProps, type PropsWithChildren, useRef } from 'react'
import { Keyboard, type StyleProp, View, type ViewStyle } from 'react-native'

import { useTranslation } from '@/i18n'
import { styled, useTheme } from '@/theme'

import { BottomSheet, type BottomSheetModal } from '../BottomSheet'
import { Button } from '../Button'
import { Icon, type IconName } from '../Icon'
import { Dialog } from '../texts'
import { Touchable } from '../Touchable'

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
  sheetProps: Partial<ComponentProps<typeof BottomSheet>>
  onOpen: () => void
  onConfirm: () => void
}

const Row = styled(
  Touchable,
  'flex-row items-center min-h-[46px] m-[1px] px-3 py-2 rounded-md bg-grayscale-900 border border-grayscale-600',
  { hasError: 'border-danger-300', disabled: 'opacity-50' },
)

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
      <Row
        aria-label={label && `${label}, ${shown}`}
        disabled={readOnly}
        hasError={hasError}
        onPress={open}
        style={style}
        testID={testID}
      >
        <Icon color={getColor('text-grayscale-400')} name={icon} size={getSize('text-xl')} />
        <Dialog style={applyStyle(`flex-1 ml-2 ${text ? 'text-grayscale-100' : 'text-grayscale-400'}`)}>{shown}</Dialog>
      </Row>
      <BottomSheet bottomSheetRef={sheet} stackBehavior="push" {...sheetProps}>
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
