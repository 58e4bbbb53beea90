import { fireEvent, render, screen } from '@testing-library/react-native'
import { Image } from 'react-native'

import { openedLinks } from '@/platform/links/double'

import { HTMLRenderer } from '.'

test('links open as they are written', async () => {
  await render(<HTMLRenderer source='<p>Our <a href="www.example.org">rules</a></p>' />)
  await fireEvent.press(screen.getByText('rules'))
  expect(openedLinks).toEqual(['https://www.example.org'])
})

test.each([
  ['data:image/png;base64,AA', 'data:image/png;base64,AA'],
  ['http://example.org/logo.png', 'https://example.org/logo.png'],
])('the picture "%s" is loaded from "%s"', async (src, address) => {
  const getSize = jest.spyOn(Image, 'getSize').mockImplementation((_address, success) => success?.(80, 40))
  await render(<HTMLRenderer source={`<img src="${src}">`} />)
  expect(getSize.mock.lastCall?.[0]).toBe(address)
})

test('a gap stands under every block but the last', async () => {
  await render(<HTMLRenderer source="<div><h2>Title</h2><p>First</p> <p>Last</p> </div>" />)
  expect(screen.getByTestId('h2')).toHaveStyle({ marginBottom: 8 })
  const [first, last] = screen.getAllByTestId('p')
  expect(first).toHaveStyle({ marginBottom: 8 })
  expect(last).toHaveStyle({ marginBottom: 0 })
})

test.each([
  ['1,500 tags inside each other', `${'<div>'.repeat(1500)}Read this${'</div>'.repeat(1500)}`],
  ['a tag with the name of something that every record has', '<constructor>Read this</constructor>'],
  ["a word processor's own tag", '<p><o:p>Read this</o:p></p>'],
  ['a style that the renderer fails on', '<p style="constructor:1">Read this</p>'],
])('the text shows whatever the markup is: %s', async (_name, source) => {
  jest.spyOn(console, 'error').mockImplementation()
  await render(<HTMLRenderer source={source} />)
  expect(screen.getByText('Read this')).toBeOnTheScreen()
})
