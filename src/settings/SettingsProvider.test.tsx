/*
 * Renders a screen inside both providers and presses names to make one account's store current
 * after another. The text on the screen shows whether the settings have followed.
 */
import { fireEvent, render, screen } from '@testing-library/react-native'
import { observer } from 'mobx-react-lite'
import { Text } from 'react-native'

import { storedTexts } from '@/platform/key-value/double'
import { accountStorage, StorageProvider, useSecureStorage } from '@/storage'

import { SettingsProvider, useSettings } from '.'

/**
 * As an observer it renders again when a setting that it has read changes, without any new props.
 */
const Screen = observer(() => {
  const { setStorage } = useSecureStorage()
  const { initialised, kioskMode } = useSettings().settings.account
  return (
    <>
      <Text>{`${initialised ? 'signed in' : 'signed out'}, kiosk ${kioskMode ? 'on' : 'off'}`}</Text>
      <Text onPress={() => setStorage(accountStorage(7))}>Anna</Text>
      <Text onPress={() => setStorage(accountStorage(8))}>Ben</Text>
    </>
  )
})

test('screens follow the account whose store becomes current', async () => {
  jest.spyOn(console, 'log').mockImplementation()
  // Only account 7 has a record, so "kiosk on" must come from its store, and Ben's "off" from the
  // defaults.
  storedTexts.set('kelvora7', new Map([['settings', '{"kioskMode":true}']]))
  await render(
    <StorageProvider>
      <SettingsProvider>
        <Screen />
      </SettingsProvider>
    </StorageProvider>,
  )
  // No store is current yet, so `initialised` is still unset.
  expect(screen.getByText('signed out, kiosk off')).toBeTruthy()
  await fireEvent.press(screen.getByText('Anna'))
  expect(screen.getByText('signed in, kiosk on')).toBeTruthy()
  await fireEvent.press(screen.getByText('Ben'))
  expect(screen.getByText('signed in, kiosk off')).toBeTruthy()
})
