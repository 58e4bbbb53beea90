/*
 * Draws styled components and reads the colours and sizes they end up with. Buttons changes the
 * theme through useTheme, and Note shows what arrives from it in a component that was already
 * drawn.
 */
import { fireEvent, render, screen } from '@testing-library/react-native'
import { Text, type TextProps } from 'react-native'

import { styled, ThemeProvider, useTheme } from '.'

const Note = styled<TextProps, { type: { loud: string }; isBig: string }>(Text, 'text-sm text-brand-500', {
  type: { loud: 'text-grayscale-50' },
  isBig: 'text-lg',
})

const Buttons = () => {
  const { setTheme, setDefaultTheme, isDefaultTheme } = useTheme()
  return (
    <>
      <Text>{isDefaultTheme ? 'default' : 'site'}</Text>
      <Text onPress={() => setTheme({ background: '#400022', brand: '#FFBE00' })}>Use the site's theme</Text>
      <Text onPress={setDefaultTheme}>Use the default theme</Text>
    </>
  )
}

test('styled components take the colours of each new theme', async () => {
  await render(
    <ThemeProvider>
      <Buttons />
      <Note>Hello</Note>
    </ThemeProvider>,
  )
  expect(screen.getByText('Hello')).toHaveStyle({ color: '#40A881' })

  await fireEvent.press(screen.getByText("Use the site's theme"))
  expect(screen.getByText('site')).toBeOnTheScreen()
  // Not the brand colour itself but step 500 of the palette made from it: #FFBE00 is brought to
  // lightness 0.66, which gives #C48500.
  expect(screen.getByText('Hello')).toHaveStyle({ color: '#C48500' })

  await fireEvent.press(screen.getByText('Use the default theme'))
  expect(screen.getByText('default')).toBeOnTheScreen()
  expect(screen.getByText('Hello')).toHaveStyle({ color: '#40A881' })
})

test("variants go over a component's own classes, and the caller's style over both", async () => {
  // No ThemeProvider is around these, so useTheme would give the context's own value, made from a
  // store with the default theme.
  await render(
    <>
      <Note isBig>Big</Note>
      <Note isBig style={{ fontSize: 40 }} type="loud">
        Loud
      </Note>
    </>,
  )
  expect(screen.getByText('Big')).toHaveStyle({ color: '#40A881', fontSize: 18 })
  // The loud variant replaces the brand colour of the base classes, and the caller's 40 replaces
  // the 18 of isBig.
  expect(screen.getByText('Loud')).toHaveStyle({ color: '#F7F7F7', fontSize: 40 })
})
