/*
 * Checks that a signature field inside a table brings its own pad when pressed.
 */
import { fireEvent, screen } from '@testing-library/react-native'

import { FormState } from '../../../values'
import { openField } from '../fieldForTests'

test('a cell opens the paper to sign on itself: no dialog of the form would show over its table', async () => {
  // Two rows, neither signed; the coordinates below pick the second, as rows count from 0.
  const form = new FormState({ __startTime: 0, __finishTime: 0, Field: [null, null] })
  await openField({ formItemType: 'Wet Signature', multipleRecords: true }, null, false, form, { row: 1, column: 0 })
  await fireEvent.press(screen.getByLabelText(/Not Signed/))
  expect(screen.getByTestId('signature-pad')).toBeVisible()
})
