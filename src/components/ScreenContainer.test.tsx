/*
 * Checks what the screen frame does for others: it answers Android's back button and hands scroll
 * settings to its children. Both tests render once and then change the props, so they also cover a
 * frame that is already mounted.
 */
import { NavigationContainer } from '@react-navigation/native'
import { fireEvent, render, screen } from '@testing-library/react-native'

import { pressHardwareBack } from '@/platform/lifecycle/double'

import { ScreenContainer } from './ScreenContainer'

/**
 * The container is there because the frame uses navigation and focus hooks.
 */
const show = (props: Parameters<typeof ScreenContainer>[0]) => (
  <NavigationContainer>
    <ScreenContainer screenName="Form" {...props} />
  </NavigationContainer>
)

test("Android's back button does what the screen's own does, and never more", async () => {
  const onPressBack = jest.fn()
  await render(show({ onPressBack }))
  // Without a back button the press still counts as handled, which keeps Android from acting on
  // it.
  expect(pressHardwareBack()).toBe(true)
  expect(onPressBack).not.toHaveBeenCalled()

  await screen.rerender(show({ onPressBack, showBackButton: true }))
  expect(pressHardwareBack()).toBe(true)
  await fireEvent.press(screen.getByRole('button', { name: 'Back' }))
  // Once for the hardware button and once for the one on the screen.
  expect(onPressBack).toHaveBeenCalledTimes(2)
})

test('what stands in the frame scrolls as the frame says, and moves only a header that collapses', async () => {
  // Collects the props of each render, so that the last entry shows what the frame handed down.
  const given: object[] = []
  const List = (props: { contentContainerStyle: object }) => {
    given.push(props)
    return null
  }
  const contentStyle = { padding: 4 }
  // This padding of 8 gives way to the style list of the frame.
  const children = <List contentContainerStyle={{ padding: 8 }} />
  await render(show({ children, contentStyle }))
  expect(given.at(-1)).toMatchObject({ contentContainerStyle: expect.arrayContaining([contentStyle]) })
  expect(given.at(-1)).not.toHaveProperty('onScroll')

  await screen.rerender(show({ children, collapsible: true }))
  expect(given.at(-1)).toHaveProperty('onScroll')
})
