/*
 * Renders one small screen inside the app's nested providers and follows a sign-in, a sign-out and
 * a second sign-in through the hooks. `Screen` turns what the hooks give into texts and its
 * handlers into pressable ones, so the test touches no store directly. The first round is about
 * the user, the account, its store and the links, the second about colours. The second builds on
 * the first, because the account saved there is the one whose theme is changed and shown later.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react-native'
import { observer } from 'mobx-react-lite'
import { Text } from 'react-native'

import { kelvoraAPI } from '@/api'
import { AppConfig } from '@/config'
import { OfflineProvider } from '@/offline'
import { StorageProvider, useSecureStorage } from '@/storage'
import { ThemeProvider, useTheme } from '@/theme'

import {
  AccountsProvider,
  KelvoraAuthProvider,
  NativeAuthWrapper,
  useAccounts,
  useAuth,
  UserProvider,
  useUser,
} from '.'
import { serve, startSession } from './sessionForTests'
import { useHelpLinks } from './useHelpLinks'

/**
 * `observer` draws it again when a MobX value that it has read changes; the test relies on that
 * after each press.
 */
const Screen = observer(() => {
  const { loginWithPassword, logout, setIsAuthed } = useAuth()
  const known = useAccounts()
  // Pressed while nobody is signed in, so it takes the first saved account instead of the current
  // one. The default theme is spread first, so that the brand alone differs.
  const keepTheme = () =>
    known.updateAccount(known.accounts[0]?.id ?? 0, { theme: { ...AppConfig.DEFAULT_THEME, brand: '#FFBE00' } })
  // `setIsAuthed` has to wait for the answer: `false` leaves the person out, while an empty list
  // of steps counts as true here.
  const signIn = async () => {
    if (await loginWithPassword('anna', 'pool-1', true)) setIsAuthed(true)
  }
  return (
    <>
      <Text>{`${useUser().user?.username ?? 'nobody'} at ${useAccounts().currentAccount?.applicationName ?? 'home'}`}</Text>
      <Text>{useSecureStorage().storage ? 'store open' : 'store closed'}</Text>
      <Text>{useHelpLinks().privacyPolicy}</Text>
      <Text testID="brand">{useTheme().theme.brand}</Text>
      <Text onPress={keepTheme}>Keep the colours</Text>
      <Text onPress={signIn}>Sign in</Text>
      <Text onPress={() => logout()}>Sign out</Text>
    </>
  )
})

test('screens see who signs in, with the account, its store and the pages of the site', async () => {
  jest.spyOn(console, 'log').mockImplementation()
  startSession().stop()
  const links = { 'privacy-policy.url': 'https://north.example.com/privacy' }
  serve({ getApplicationDescriptionMobile: () => ({ applicationName: 'North Side', links }) })
  await render(
    <StorageProvider>
      <OfflineProvider>
        <ThemeProvider>
          <AccountsProvider>
            <KelvoraAuthProvider>
              <NativeAuthWrapper>
                <UserProvider>
                  <Screen />
                </UserProvider>
              </NativeAuthWrapper>
            </KelvoraAuthProvider>
          </AccountsProvider>
        </ThemeProvider>
      </OfflineProvider>
    </StorageProvider>,
  )
  expect(screen.getByText('nobody at home')).toBeTruthy()
  await fireEvent.press(screen.getByText('Sign in'))
  // The next two checks don't wait, so the name and the link must be there by the time the store
  // is open.
  await waitFor(() => expect(screen.getByText('store open')).toBeTruthy())
  expect(screen.getByText('anna at North Side')).toBeTruthy()
  expect(screen.getByText('https://north.example.com/privacy')).toBeTruthy()
  await fireEvent.press(screen.getByText('Sign out'))
  await waitFor(() => expect(screen.getByText('nobody at home')).toBeTruthy())
  expect(screen.getByText('store closed')).toBeTruthy()

  // The site isn't asked for its colours here: they are those of the time before.
  await fireEvent.press(screen.getByText('Keep the colours'))
  // The changed theme belongs to a saved account that isn't signed in, so the screen must still
  // have the default brand.
  expect(screen.getByTestId('brand')).toHaveTextContent(AppConfig.DEFAULT_THEME.brand)
  kelvoraAPI.setServer('demo.example.com')
  kelvoraAPI.setSite('northside')
  await fireEvent.press(screen.getByText('Sign in'))
  // The same account is current again, and the brand kept for it replaces the default until the
  // sign-out below.
  await waitFor(() => expect(screen.getByTestId('brand')).toHaveTextContent('#FFBE00'))
  await fireEvent.press(screen.getByText('Sign out'))
  await waitFor(() => expect(screen.getByTestId('brand')).toHaveTextContent(AppConfig.DEFAULT_THEME.brand))
})
