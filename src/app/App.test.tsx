/*
 * Renders the whole app on the platform doubles and moves its lifecycle to inactive and back to
 * check the cover and the badge.
 */
import { act, render, screen } from '@testing-library/react-native'

import { changeAppState } from '@/platform/lifecycle/double'
import { notifications, notificationState } from '@/platform/notifications/double'

import { App } from './App'

test('what the app shows is covered while it is in the background, and its messages are read once it is back', async () => {
  await render(<App />)
  await act(() => notifications.increaseBadgeCount())
  expect(screen.queryByLabelText('Varnholt QPX')).toBeNull()

  await act(() => changeAppState('inactive'))
  expect(screen.getByLabelText('Varnholt QPX')).toBeTruthy()
  // Leaving must not clear the count: App resets the badge only on 'active'.
  expect(notificationState.badge).toBe(1)

  await act(() => changeAppState('active'))
  expect(screen.queryByLabelText('Varnholt QPX')).toBeNull()
  expect(notificationState.badge).toBe(0)
})
