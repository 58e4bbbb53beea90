import { StackActions } from '@react-navigation/native'
import { act, render } from '@testing-library/react-native'
import { useEffect } from 'react'

import { screen } from '@/analytics'
import { navigationRef } from '@/navigation'
import { orientation } from '@/platform/orientation'
import { useAuth } from '@/session'

import { Holders } from './holders'
import { KelvoraNav } from './KelvoraNav'

jest.mock('@/analytics', () => ({ ...jest.requireActual<object>('@/analytics'), screen: jest.fn() }))

const routes = () => navigationRef.getRootState()?.routes.map((route) => route.name)
const views = () => jest.mocked(screen).mock.calls.map(([name]) => name)

let signIn = async (_isSignedIn: boolean) => {}
const Person = () => {
  const { setIsAuthed } = useAuth()
  useEffect(() => {
    signIn = (isSignedIn) => act(async () => setIsAuthed(isSignedIn))
  }, [setIsAuthed])
  return null
}

beforeEach(async () => {
  jest.mocked(screen).mockClear()
  await render(
    <Holders>
      <KelvoraNav />
      <Person />
    </Holders>,
  )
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
  await signIn(true)
  await act(() => navigationRef.navigate('ReportView', { id: 1 }))
  expect(orientation.isLocked).toBe(false)
  await act(() => navigationRef.goBack())
  expect(orientation.isLocked).toBe(true)
})

test('while nobody is in, only the screens of the sign-in stand in front, whatever opens or closes', async () => {
  const open = [{ name: 'Tabs' as const }, { name: 'ReportView' as const, params: { id: 1 } }]
  await act(() => navigationRef.reset({ routes: open }))
  expect(routes()).toEqual(['Login'])

  await signIn(true)
  await act(() => navigationRef.reset({ routes: open }))
  await signIn(false)
  await act(() => navigationRef.navigate('Security'))
  expect(routes()).toEqual(['Tabs', 'ReportView', 'Login'])
  const tabs = navigationRef.getRootState()?.routes[0]?.state?.key ?? ''
  for (const step of [
    () => navigationRef.goBack(),
    () => navigationRef.navigate('Tabs', { screen: 'Home' }),
    () => navigationRef.dispatch({ payload: { name: 'Settings' }, target: tabs, type: 'NAVIGATE' }),
  ]) {
    await act(step)
    expect(routes()).toEqual(['Tabs', 'ReportView', 'Login'])
  }
})

test('what a screen of the sign-in opens once it has been left leads nowhere', async () => {
  await act(() => navigationRef.navigate('LastLogin'))
  const source = navigationRef.getCurrentRoute()?.key ?? ''
  await act(() => navigationRef.goBack())
  await act(() => navigationRef.dispatch({ ...StackActions.push('AuthLoading'), source }))
  expect(routes()).toEqual(['Login'])
})

test('a second "back" closes nothing else', async () => {
  await act(() => navigationRef.navigate('TermsList'))
  await act(() => navigationRef.navigate('TermsView', { id: 1 }))
  const back = { source: navigationRef.getCurrentRoute()?.key ?? '', type: 'GO_BACK' }
  await act(() => navigationRef.dispatch(back))
  await act(() => navigationRef.dispatch(back))
  expect(routes()).toEqual(['Login', 'TermsList'])
})
