/*
 * Checks the country part of the phone input: a pick through the whole sheet, then the search by
 * itself in several languages, with names typed without their accents and with a calling code.
 */
import { fireEvent, render, screen } from '@testing-library/react-native'

import { filterCountries, listCountries } from './countries'
import { PhoneNumberInput } from './PhoneNumberInput'

test('the country that is picked is shown and reported', async () => {
  const onChangeCountry = jest.fn()
  await render(<PhoneNumberInput defaultCode="GB" onChangeCountry={onChangeCountry} testID="number" />)
  expect(screen.getByText('🇬🇧')).toBeOnTheScreen()

  await fireEvent.press(screen.getByTestId('country-picker'))
  await fireEvent.changeText(screen.getByTestId('country-picker-filter'), 'austria')
  await fireEvent.press(screen.getByText('Austria'))
  expect(screen.queryByTestId('country-picker-filter')).not.toBeOnTheScreen()
  expect(screen.getByText('+43')).toBeOnTheScreen()
  // The match is exact, so this also shows that the country's name isn't passed on.
  expect(onChangeCountry).toHaveBeenCalledWith({ callingCode: '43', code: 'AT' })
})

test.each([
  ['en', 'cote', ['Côte d’Ivoire']],
  ['de', 'Osterr', ['Österreich']],
  ['en', '+354', ['Iceland']],
  ['en', 'emirates', ['United Arab Emirates']],
  ['zh_CN', '奥地利', ['奥地利']],
])('in %s, %s finds %s', (language, text, names) => {
  const countries = listCountries(language)
  // The device's country goes before the sorted names, and here that is GB.
  expect(countries[0]?.code).toBe('GB')
  expect(filterCountries(countries, text).map(({ name }) => name)).toEqual(names)
})
