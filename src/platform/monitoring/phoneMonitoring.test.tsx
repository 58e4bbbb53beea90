/*
 * Renders a button inside the monitoring provider, presses it and checks that its label and test
 * ID stay out of the reported action. Only the native side is replaced, by a proxy that records
 * calls, so the library's own JavaScript still runs.
 */
import { fireEvent, render, screen } from '@testing-library/react-native'
import { Pressable } from 'react-native'

import { monitoring } from './index'

/**
 * Jest lifts `jest.mock` above the imports and lets its factory use outer variables only if their
 * names start with "mock".
 */
const mockReport = jest.fn(async (..._event: unknown[]) => {})

jest.mock('react-native/Libraries/TurboModule/TurboModuleRegistry', () => {
  const registry = jest.requireActual('react-native/Libraries/TurboModule/TurboModuleRegistry')
  const service = new Proxy(
    {},
    {
      // Whatever property is read becomes a function that records its own name first:
      // `addAction(x)` arrives as `mockReport('addAction', x)`.
      get:
        (_, call) =>
        (...event: unknown[]) =>
          mockReport(call, ...event),
    },
  )
  return { ...registry, get: (name: string) => (name.startsWith('Dd') ? service : registry.get(name)) }
})

const config = {
  clientToken: 'token',
  environment: 'production',
  applicationId: 'app',
  trackInteractions: true,
  trackResources: false,
  trackErrors: false,
  site: 'EU1',
  nativeCrashReports: false,
} as const

const Answer = () => <Pressable accessibilityLabel="Pregnant" onPress={() => {}} testID="form.field.Pregnant" />

test('a tap tells the monitoring service nothing of what is on the screen', async () => {
  await render(
    <monitoring.Provider config={config}>
      <Answer />
    </monitoring.Provider>,
  )
  const button = screen.getByTestId('form.field.Pregnant')
  // The event carries the button's props, label and test ID included, so there is something that
  // could leak.
  await fireEvent.press(button, { _targetInst: { elementType: 'View', memoizedProps: button.props } })
  const taps = mockReport.mock.calls.filter(([call]) => call === 'addAction')
  // Without this, the next check would also pass on an empty list.
  expect(taps).toHaveLength(1)
  expect(JSON.stringify(taps)).not.toContain('Pregnant')
})
