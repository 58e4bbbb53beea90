import { fireEvent, render, screen } from '@testing-library/react-native'

import { FailedFetch } from './FailedFetch'

test('what failed can be tried again; without a session the way on is to sign in', async () => {
  const onTryAgain = jest.fn()
  await render(<FailedFetch failure={{ type: 'NoResponse' }} onTryAgain={onTryAgain} />)
  await fireEvent.press(screen.getByRole('button', { name: 'Try again' }))
  expect(onTryAgain).toHaveBeenCalledTimes(1)

  const ended = { type: 'KelvoraException', subType: 'NotLoggedInException' }
  await screen.rerender(<FailedFetch failure={ended} onTryAgain={onTryAgain} />)
  expect(screen.queryByRole('button', { name: 'Try again' })).toBeNull()
  expect(screen.getByRole('button', { name: 'Sign in' })).toBeTruthy()
})
