/*
 * Joins a text field for the national number with a button that opens the country sheet. The
 * country is the component's own state: `defaultCode` starts it, and a pick replaces it, reports
 * it and returns the focus to the number. The typed text is neither kept nor combined with the
 * calling code here; the parent gets the two separately, through `onChangeText` and
 * `onChangeCountry`.
 */
import type { BottomSheetModal } from '@gorhom/bottom-sheet'
import { type RefObject, useRef, useState } from 'react'
import { Keyboard, type TextInputInstance } from 'react-native'

import { useTranslation } from '@/i18n'
import { styled, useTheme } from '@/theme'

import { Icon } from '../Icon'
import { TextArea, type TextAreaProps } from '../TextArea'
import { Body } from '../texts'
import { Touchable } from '../Touchable'
import { type Country, findCountry } from './countries'
import { CountryPicker } from './CountryPicker'
import { flagOf } from './flagOf'

interface PhoneNumberInputProps extends Omit<
  TextAreaProps,
  'inputRef' | 'leftElement' | 'leftIcon' | 'leftIconOnPress' | 'leftPrefix' | 'multiline'
> {
  inputRef?: RefObject<TextInputInstance | null>
  /** The two letters of the country to start with. */
  defaultCode?: string | undefined
  /** What is typed, which is the number without its calling code. */
  onChangeText?: (text: string) => void
  /**
   * Called for a pick only: the country that `defaultCode` leads to isn't reported.
   */
  onChangeCountry?: (country: Country) => void
}

const CountryButton = styled(Touchable, 'flex-row items-center py-3')

/** A phone number with its country, which people pick from a list. */
export const PhoneNumberInput = ({ defaultCode, onChangeCountry, inputRef, ...input }: PhoneNumberInputProps) => {
  const { applyStyle, getColor, getSize } = useTheme()
  const { t } = useTranslation()
  const sheet = useRef<BottomSheetModal>(null)
  const ownRef = useRef<TextInputInstance>(null)
  // The field is focused after a pick, so a ref is needed even when the parent passes none.
  const number = inputRef ?? ownRef
  // Looked up on the first render only, so a later `defaultCode` changes nothing. An unsupported
  // code gives undefined, and the button then shows just its chevron.
  const [country, setCountry] = useState(() => findCountry(defaultCode))

  const openPicker = () => {
    Keyboard.dismiss()
    sheet.current?.present()
  }

  const countryButton = (
    <CountryButton
      aria-label={t('screens.profile.phone.country-code')}
      aria-valuetext={country && `+${country.callingCode}`}
      onPress={openPicker}
      testID="country-picker"
    >
      {country && (
        <>
          <Body style={applyStyle('text-base md:text-lg')}>{flagOf(country.code)}</Body>
          <Body style={applyStyle('ml-2 text-base md:text-lg text-grayscale-400')}>{`+${country.callingCode}`}</Body>
        </>
      )}
      <Icon color={getColor('text-grayscale-400')} name="chevron-down" size={getSize('text-xl')} />
    </CountryButton>
  )

  // The props before the spread are defaults that a caller can override; `inputRef` and
  // `leftElement` come after it and can't be replaced.
  return (
    <>
      <TextArea
        autoComplete="tel-national"
        autoFocus
        inputMode="tel"
        textContentType="telephoneNumber"
        {...input}
        inputRef={number}
        leftElement={countryButton}
      />
      <CountryPicker
        onPick={({ callingCode, code }) => {
          // Takes the two fields of a `Country` and leaves the name behind.
          setCountry({ callingCode, code })
          onChangeCountry?.({ callingCode, code })
          number.current?.focus()
        }}
        sheetRef={sheet}
      />
    </>
  )
}
