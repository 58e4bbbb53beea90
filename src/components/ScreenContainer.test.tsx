import { NavigationContainer } from '@react-navigation/native'
import { fireEvent, render, screen } from '@testing-library/react-native'

import { pressHardwareBack } from '@/platform/lifecycle/double'

import { ScreenContainer } from './ScreenContainer'

const show = (props: Parameters<typeof ScreenContainer>[0]) => (
  <NavigationContainer>
    <ScreenContainer screenName="Form" {...props} />
  </NavigationContainer>
)

test("Android's back button does what the screen's own does, and never more", async () => {
  const onPressBack = jest.fn()
  await render(show({ onPressBack }))
  expect(pressHardwareBack()).toBe(true)
  expect(onPressBack).not.toHaveBeenCalled()

  await screen.rerender(show({ onPressBack, showBackButton: true }))
  expect(pressHardwareBack()).toBe(true)
  await fireEvent.press(screen.getByRole('button', { name: 'Back' }))
  expect(onPressBack).toHaveBeenCalledTimes(2)
})
