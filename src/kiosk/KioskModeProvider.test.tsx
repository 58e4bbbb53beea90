/*
 * Renders the real session and kiosk providers around a small screen and checks that handed-over
 * migration data is gone once its user signs out.
 */
import { fireEvent, render, screen } from '@testing-library/react-native'
import { observer } from 'mobx-react-lite'
import { Text } from 'react-native'

import { KelvoraAuthProvider, useAuth } from '@/session'

import { KioskModeProvider, useKioskMode } from '.'

const Screen = observer(() => {
  const { logout, setLoginActions } = useAuth()
  const kiosk = useKioskMode()
  const takeHandover = () => {
    // The store drops the data when loginActions changes to null or undefined. Starting from an
    // empty list makes signing out such a change.
    setLoginActions([])
    kiosk.setMigrationData({ URL: 'https://demo.example.com/northside', username: 'anna' })
  }
  return (
    <>
      <Text>{kiosk.migrationData ? `for ${kiosk.migrationData.username}` : 'for nobody'}</Text>
      <Text onPress={takeHandover}>Follow link</Text>
      <Text onPress={() => logout()}>Sign out</Text>
    </>
  )
})

test('what a former app hands over to one user is not applied to the next', async () => {
  await render(
    <KelvoraAuthProvider>
      <KioskModeProvider>
        <Screen />
      </KioskModeProvider>
    </KelvoraAuthProvider>,
  )
  await fireEvent.press(screen.getByText('Follow link'))
  expect(screen.getByText('for anna')).toBeTruthy()
  await fireEvent.press(screen.getByText('Sign out'))
  expect(screen.getByText('for nobody')).toBeTruthy()
})
