import { act, render } from '@testing-library/react-native'

import { screen } from '@/analytics'
import { navigationRef } from '@/navigation'
import { orientation } from '@/platform/orientation'

import { App } from './App'

jest.mock('@/analytics', () => ({ ...jest.requireActual<object>('@/analytics'), screen: jest.fn() }))

const routes = () => navigationRef.getRootState()?.routes.map((route) => route.name)
const views = () => jest.mocked(screen).mock.calls.map(([name]) => name)

beforeEach(async () => {
  jest.mocked(screen).mockClear()
  await render(<App />)
})

test('a PIN screen leaves the stack with its user, and each screen counts once', async () => {
  await act(() => navigationRef.navigate('PIN', { screenStyle: 'verify' }))
  expect(routes()).toEqual(['Login', 'PIN'])
  await act(() => navigationRef.navigate('ForgotPassword'))
  expect(routes()).toEqual(['Login', 'ForgotPassword'])
  expect(views()).toEqual(['PIN', 'ForgotPassword'])
})

test('a screen that the stack holds is returned to', async () => {
  await act(() => navigationRef.navigate('TermsList'))
  await act(() => navigationRef.navigate('TermsView', { id: 1 }))
  await act(() => navigationRef.navigate('TermsList', { acceptedTermId: 1 }))
  expect(routes()).toEqual(['Login', 'TermsList'])
  expect(navigationRef.getCurrentRoute()?.params).toEqual({ acceptedTermId: 1 })
})

test('only dashboards and reports turn with the device', async () => {
  await act(() => navigationRef.navigate('ReportView', { id: 1 }))
  expect(orientation.isLocked).toBe(false)
  await act(() => navigationRef.goBack())
  expect(orientation.isLocked).toBe(true)
})
