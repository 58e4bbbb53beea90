/*
 * Runs the real navigation inside its holders and checks which routes the root stack holds after
 * each action. Tests act through navigationRef, sign in or out through a small component that
 * hands out the setter, and read the result from the root state. Several dispatch raw actions with
 * a source or target, as these say which screen or navigator an action belongs to. Each test
 * starts from a fresh render and a cleared record of screen views.
 */
import { StackActions } from '@react-navigation/native'
import { act, render, screen as rendered } from '@testing-library/react-native'
import { useEffect } from 'react'

import { screen } from '@/analytics'
import * as kioskParts from '@/kiosk/KioskParts'
import { navigationRef } from '@/navigation'
import { orientation } from '@/platform/orientation'
import { useAuth } from '@/session'

import { Holders } from './holders'
import { KelvoraNav } from './KelvoraNav'

// Only screen is replaced, to count the views; the rest of the analytics stays real because the
// app uses it as well.
jest.mock('@/analytics', () => ({ ...jest.requireActual<object>('@/analytics'), screen: jest.fn() }))

const routes = () => navigationRef.getRootState()?.routes.map((route) => route.name)
const views = () => jest.mocked(screen).mock.calls.map(([name]) => name)

/**
 * Does nothing until Person has mounted and its effect has put the real setter here, so it has to
 * be called after start.
 */
let signIn = async (_isSignedIn: boolean) => {}
const Person = () => {
  const { setIsAuthed } = useAuth()
  useEffect(() => {
    signIn = (isSignedIn) => act(async () => setIsAuthed(isSignedIn))
  }, [setIsAuthed])
  return null
}

const start = () =>
  render(
    <Holders>
      <KelvoraNav />
      <Person />
    </Holders>,
  )

beforeEach(async () => {
  jest.mocked(screen).mockClear()
  await start()
})

test('a PIN screen leaves the stack with its user, and each screen counts once', async () => {
  await act(() => navigationRef.navigate('PIN', { screenStyle: 'verify' }))
  // The PIN screen is gone once another screen is opened on top of it, so "back" can't reach it.
  expect(routes()).toEqual(['Login', 'PIN'])
  await act(() => navigationRef.navigate('ForgotPassword'))
  expect(routes()).toEqual(['Login', 'ForgotPassword'])
  expect(views()).toEqual(['PIN', 'ForgotPassword'])
})

test('a screen that the stack holds is returned to', async () => {
  await act(() => navigationRef.navigate('TermsList'))
  await act(() => navigationRef.navigate('TermsView', { id: 1 }))
  // TermsList is already below TermsView, so this closes TermsView and gives the existing route
  // new params instead of adding a second list.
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
  // What was open stays below Login for the next sign-in, and Security is never added.
  expect(routes()).toEqual(['Tabs', 'ReportView', 'Login'])
  // With the key of the tabs' own state, an action can be aimed at the nested navigator directly,
  // past the root stack.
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

/**
 * The answer of isKiosk is set before the app is rendered anew, so that it holds from the first
 * render. The caller gets the function that undoes it.
 */
const startKiosk = async (opened: object[]) => {
  const asking = jest.spyOn(kioskParts, 'isKiosk').mockReturnValue(true)
  await rendered.unmount()
  await start()
  await signIn(true)
  const all = [{ name: 'Tabs' }, { name: 'SwitchAccount' }, { name: 'FormView', params: { formId: 1 } }, ...opened]
  await act(() => navigationRef.dispatch({ payload: { routes: all }, type: 'RESET' }))
  return () => asking.mockRestore()
}

test.each([
  ['LastLogin', undefined],
  ['Login', { forgotPin: true }],
  ['PIN', { screenStyle: 'kiosk' }],
])('at a kiosk, "back" from %s leads nobody to what its coach has opened', async (name, params) => {
  const endKiosk = await startKiosk([{ name, params }])
  await act(() => navigationRef.dispatch({ source: navigationRef.getCurrentRoute()?.key ?? '', type: 'GO_BACK' }))
  // Both the screen that was left and SwitchAccount are gone: Tabs, SwitchAccount, FormView and
  // the opened one become Tabs and FormView.
  expect(routes()).toEqual(['Tabs', 'FormView'])
  endKiosk()
})

test('at a kiosk, "back" after a correction leads nobody to where its coach has found the entry', async () => {
  const endKiosk = await startKiosk([])
  const source = navigationRef.getCurrentRoute()?.key ?? ''
  await act(() => navigationRef.dispatch({ ...StackActions.popTo('AthleteSelection'), source }))
  expect(routes()).toEqual(['Tabs', 'AthleteSelection'])
  endKiosk()
})

test('what a screen of the sign-in opens once it has been left leads nowhere', async () => {
  await act(() => navigationRef.navigate('LastLogin'))
  const source = navigationRef.getCurrentRoute()?.key ?? ''
  await act(() => navigationRef.goBack())
  // The source is the key of LastLogin, which has been closed by then, so the push has to be
  // dropped.
  await act(() => navigationRef.dispatch({ ...StackActions.push('AuthLoading'), source }))
  expect(routes()).toEqual(['Login'])
})

test('a second "back" closes nothing else', async () => {
  await act(() => navigationRef.navigate('TermsList'))
  await act(() => navigationRef.navigate('TermsView', { id: 1 }))
  const back = { source: navigationRef.getCurrentRoute()?.key ?? '', type: 'GO_BACK' }
  await act(() => navigationRef.dispatch(back))
  // The same action again, from a route that no longer exists. Without regard to its source it
  // would close TermsList, too.
  await act(() => navigationRef.dispatch(back))
  expect(routes()).toEqual(['Login', 'TermsList'])
})
