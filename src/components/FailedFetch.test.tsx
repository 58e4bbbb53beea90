/*
 * Draws FailedFetch for a lost connection and for an ended session, and checks which button it
 * offers. The hook's offline object is shared with the component, so changing it here redraws what
 * is on the screen.
 */
import { act, fireEvent, render, renderHook, screen } from '@testing-library/react-native'

import { useOffline } from '@/offline'

import { FailedFetch } from './FailedFetch'

test('what failed can be tried again, but not while the app connects; without a session the way on is to sign in', async () => {
  const { current: offline } = (await renderHook(useOffline)).result
  const onTryAgain = jest.fn()
  await render(<FailedFetch failure={{ type: 'NoResponse' }} onTryAgain={onTryAgain} />)
  await fireEvent.press(screen.getByRole('button', { name: 'Try again' }))
  expect(onTryAgain).toHaveBeenCalledTimes(1)

  await act(() => offline.setIsAuthedOffline(true))
  expect(screen.getByText('Connecting')).toBeTruthy()
  expect(screen.queryByRole('button', { name: 'Try again' })).toBeNull()
  // Ends the connecting state, which would otherwise outlast this test.
  await act(() => offline.setIsAuthedOffline(false))

  // For this failure useWayOn gives its own way on, which goes before trying again.
  const ended = { type: 'KelvoraException', subType: 'NotLoggedInException' }
  await screen.rerender(<FailedFetch failure={ended} onTryAgain={onTryAgain} />)
  expect(screen.queryByRole('button', { name: 'Try again' })).toBeNull()
  expect(screen.getByRole('button', { name: 'Sign in' })).toBeTruthy()
})
