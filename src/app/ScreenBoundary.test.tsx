/*
 * Checks in a real navigator that a screen which throws while it's drawn gives way to a fallback,
 * is reported, and can be tried again or left. The module's `name` decides whether FormView draws,
 * and the test changes it between steps.
 */
import { NavigationContainer } from '@react-navigation/native'
import { createNativeStackNavigator } from '@react-navigation/native-stack'
import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { Text } from 'react-native'

import { navigationRef } from '@/navigation'
import { reportedErrors } from '@/platform/monitoring/double'

import { ScreenBoundary } from './ScreenBoundary'

const Stack = createNativeStackNavigator()

const FormList = () => <Text>Forms</Text>
let name: unknown
/**
 * Object('Sleep') has toUpperCase and gives 'SLEEP'. An object of translations, or the empty one
 * that Object(null) makes, lacks it, and the call throws a TypeError.
 */
const FormView = () => <Text>{String(Object(name).toUpperCase())}</Text>

test('a screen that cannot be drawn says so, is reported, and lets people try again and go back', async () => {
  jest.spyOn(console, 'error').mockImplementation()
  await render(
    <NavigationContainer ref={navigationRef}>
      <Stack.Navigator screenLayout={ScreenBoundary}>
        <Stack.Screen component={FormList} name="FormList" />
        <Stack.Screen component={FormView} name="FormView" />
      </Stack.Navigator>
    </NavigationContainer>,
  )
  name = { de: 'Schlaf' }
  await act(() => navigationRef.navigate('FormView', { formId: 1 }))
  expect(screen.getByText('This screen could not be shown.')).toBeOnTheScreen()
  expect(reportedErrors).toEqual([expect.any(TypeError)])

  // A plain variable redraws nothing, so the new value shows only after the press.
  name = 'Sleep'
  await fireEvent.press(screen.getByText('Try again'))
  expect(screen.getByText('SLEEP')).toBeOnTheScreen()

  await act(() => navigationRef.goBack())
  name = null
  await act(() => navigationRef.navigate('FormView', { formId: 1 }))
  await fireEvent.press(screen.getByText('Go back'))
  expect(screen.getByText('Forms')).toBeOnTheScreen()
})
