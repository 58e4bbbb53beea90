/*
 * Renders a `DatabaseField` whose source rejects each request, once read-only and once editable.
 */
import { act, render, screen } from '@testing-library/react-native'

import { DatabaseField } from './DatabaseField'

const fail = () => Promise.reject(new Error('No connection'))
const failing = { findRecord: fail, getSchema: fail, suggest: fail }

test.each([true, false])(
  'what is chosen shows, also when its database cannot be had (read-only: %s)',
  async (readOnly) => {
    jest.spyOn(console, 'warn').mockImplementation()
    await render(<DatabaseField readOnly={readOnly} source={failing} value="2|Harbour Baths|" onChange={jest.fn()} />)
    // Lets the rejected requests settle before the screen is checked.
    await act(() => new Promise(setImmediate))
    expect(screen.getByText('Harbour Baths')).toBeVisible()
    // A read-only field starts no search, so it has no failure to tell.
    expect(screen.queryAllByRole('alert')).toHaveLength(readOnly ? 0 : 1)
  },
)
