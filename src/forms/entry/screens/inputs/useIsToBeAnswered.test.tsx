/*
 * Checks that `required` alone doesn't bring the star: the types "Calculation" and "Entered By" go
 * without it.
 */
import { screen } from '@testing-library/react-native'

import { openField } from './fieldForTests'

test.each([
  ['Number', 'Field *'],
  ['Calculation', 'Field'],
  ['Entered By', 'Field'],
])('a required field of the type "%s" is labelled "%s"', async (formItemType, label) => {
  await openField({ formItemType, required: true })
  expect(screen.getByText(label)).toBeOnTheScreen()
})
