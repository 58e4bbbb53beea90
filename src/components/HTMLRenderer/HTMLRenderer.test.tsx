/*
 * Renders small pieces of markup and checks what reaches the screen, the opened links and the
 * picture loader. The cases cover addresses, colours, gaps and markup that is hard to draw.
 */
import { fireEvent, render, screen } from '@testing-library/react-native'
import { Image } from 'react-native'

import { kelvoraAPI } from '@/api'
import { openedLinks } from '@/platform/links/double'

import { HTMLRenderer } from '.'

// A name with a known kind of ending is ambiguous: "example.org/rules.pdf" leads to another host,
// while "rules.pdf" alone is a file of the site. Paths with a leading slash start at the server,
// others below "club".
test.each([
  ['www.example.org', 'https://www.example.org'],
  ['example.org/rules.pdf', 'https://example.org/rules.pdf'],
  ['//example.org', 'https://example.org'],
  ['/help?page=2', 'https://perf.example.com/help?page=2'],
  ['docs/rules.v2', 'https://perf.example.com/club/docs/rules.v2'],
  ['rules.pdf', 'https://perf.example.com/club/rules.pdf'],
])('the link "%s" leads to "%s"', async (href, address) => {
  kelvoraAPI.setServer('perf.example.com')
  kelvoraAPI.setSite('club')
  await render(<HTMLRenderer source={`<p>Our <a href="${href}">rules</a></p>`} />)
  await fireEvent.press(screen.getByText('rules'))
  expect(openedLinks.at(-1)).toBe(address)
})

test("a word processor's black text takes the app's colours", async () => {
  await render(<HTMLRenderer source='<p style="color:black;background:white;font-style:italic">Rules</p>' />)
  const text = screen.getByText('Rules')
  expect(text).toHaveStyle({ fontStyle: 'italic' })
  expect(text).not.toHaveStyle({ color: 'black' })
  expect(text).not.toHaveStyle({ backgroundColor: 'white' })
})

test.each([
  ['data:image/png;base64,AA', 'data:image/png;base64,AA'],
  ['http://example.org/logo.png', 'https://example.org/logo.png'],
])('the picture "%s" is loaded from "%s"', async (src, address) => {
  // Answers at once with a size of 80 by 40, so no picture is fetched, and records the address
  // asked for.
  const getSize = jest.spyOn(Image, 'getSize').mockImplementation((_address, success) => success?.(80, 40))
  await render(<HTMLRenderer source={`<img src="${src}">`} />)
  expect(getSize.mock.lastCall?.[0]).toBe(address)
})

// The blank text after the last paragraph must not count as something that follows it, or it would
// get a gap of 8 too.
test('a gap stands under every block but the last', async () => {
  await render(<HTMLRenderer source="<div><h2>Title</h2><p>First</p> <p>Last</p> </div>" />)
  expect(screen.getByTestId('h2')).toHaveStyle({ marginBottom: 8 })
  const [first, last] = screen.getAllByTestId('p')
  expect(first).toHaveStyle({ marginBottom: 8 })
  expect(last).toHaveStyle({ marginBottom: 0 })
})

// "constructor" is inherited by plain objects, so looking up a tag or style by that name finds
// something that was never put there.
test.each([
  ['1,500 tags inside each other', `${'<div>'.repeat(1500)}Read this${'</div>'.repeat(1500)}`],
  ['a tag with the name of something that every record has', '<constructor>Read this</constructor>'],
  ["a word processor's own tag", '<p><o:p>Read this</o:p></p>'],
  ['a style that the renderer fails on', '<p style="constructor:1">Read this</p>'],
])('the text shows whatever the markup is: %s', async (_name, source) => {
  // Keeps errors logged while drawing out of the test output; only the text that shows counts.
  jest.spyOn(console, 'error').mockImplementation()
  await render(<HTMLRenderer source={source} />)
  expect(screen.getByText('Read this')).toBeOnTheScreen()
})
