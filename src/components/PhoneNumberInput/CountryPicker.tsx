/*
 * Lets one country be picked from a searchable list in a bottom sheet, which the parent opens
 * through `sheetRef`. `CountryList` keeps the search text, filters the countries on each render
 * and passes the pressed one up; `CountryPicker` then closes the sheet and hands the country on.
 * The pick isn't kept here, so the parent has to store it.
 */
import { BottomSheetFlatList, type BottomSheetModal } from '@gorhom/bottom-sheet'
import { type RefObject, useMemo, useState } from 'react'
import { View } from 'react-native'

import { i18n, useTranslation } from '@/i18n'
import { styled, useTheme } from '@/theme'

import { BottomSheet } from '../BottomSheet'
import { SearchBar } from '../SearchBar'
import { Body, H4 } from '../texts'
import { Touchable } from '../Touchable'
import { useFound } from '../useFound'
import { filterCountries, listCountries, type NamedCountry } from './countries'
import { flagOf } from './flagOf'

interface CountryPickerProps {
  onPick: (country: NamedCountry) => void
}

const Row = styled(Touchable, 'flex-row items-center px-4')

const CountryList = ({ onPick }: CountryPickerProps) => {
  const { applyStyle, getSize } = useTheme()
  const { t } = useTranslation()
  const [text, setText] = useState('')
  // Naming and sorting happen once per mount; typing only filters the result.
  const countries = useMemo(() => listCountries(i18n.language), [])
  // An empty text keeps the whole list, because each calling code starts with an empty string. For
  // "+43" the plus is dropped, and calling codes that start with 43 are found.
  const found = filterCountries(countries, text)
  useFound(text, found.length)
  // Each row is given exactly this height, and `getItemLayout` counts on it to place rows without
  // measuring them: at 56 a row, index 3 starts at 168. If the two differed, rows would be
  // expected where they aren't.
  const rowHeight = getSize('text-base') + 2 * getSize('h-5')

  return (
    <>
      <SearchBar
        handleClear={() => setText('')}
        onChangeText={setText}
        placeholder={t('screens.recent-activity.search')}
        style={applyStyle('mx-4 my-3')}
        testID="country-picker-filter"
      />
      <BottomSheetFlatList
        ListEmptyComponent={
          <Body role="status" style={applyStyle('p-4')}>
            {t('components.switch-group-sheet.no-results')}
          </Body>
        }
        data={found}
        getItemLayout={(_: unknown, index: number) => ({ index, length: rowHeight, offset: rowHeight * index })}
        keyExtractor={({ code }: NamedCountry) => code}
        keyboardShouldPersistTaps="handled"
        renderItem={({ item }: { item: NamedCountry }) => (
          <Row onPress={() => onPick(item)} style={{ height: rowHeight }}>
            <Body aria-hidden style={applyStyle('w-8 text-base')}>
              {flagOf(item.code)}
            </Body>
            <H4 numberOfLines={1} style={applyStyle('flex-1 font-normal')}>
              {item.name}
            </H4>
            <Body style={applyStyle('ml-3')}>{`+${item.callingCode}`}</Body>
          </Row>
        )}
      />
    </>
  )
}

/** The countries with their calling codes, in a sheet of their own. */
export const CountryPicker = ({
  sheetRef,
  onPick,
}: CountryPickerProps & { sheetRef: RefObject<BottomSheetModal | null> }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  return (
    <BottomSheet
      SheetComponent={View}
      bottomSheetRef={sheetRef}
      headerVariant="alternate"
      sheetContentProps={{ style: applyStyle('flex-1') }}
      sheetContentStyle={applyStyle('flex-1')}
      showSeparator={false}
      snapPoints={['90%']}
      stackBehavior="push"
      title={t('screens.profile.phone.country-code')}
    >
      <CountryList
        onPick={(country) => {
          // Closing comes first, because `onPick` may move the focus, as `PhoneNumberInput` does
          // to its number field.
          sheetRef.current?.close()
          onPick(country)
        }}
      />
    </BottomSheet>
  )
}
