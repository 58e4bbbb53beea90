/*
 * Renders the phone's two views and sends them native events by hand, to check how often an ended
 * page is revived and that a page's links don't leave the app.
 */
import { fireEvent, render, screen } from '@testing-library/react-native'
import { Linking } from 'react-native'

import { PageWebView, ScriptWebView } from './index'

jest.mock('react-native-webview/lib/NativeRNCWebViewModule', () => ({
  shouldStartLoadWithLockIdentifier() {},
}))

test('a page whose process has ended begins anew in another view, but not for ever', async () => {
  await render(<PageWebView address="https://demo.example.com" testID="page" />)
  const views = new Set()
  for (let ends = 0; ends < 5; ends++) {
    const page = screen.getByTestId('page')
    views.add(page)
    await fireEvent(page, 'renderProcessGone', { nativeEvent: {} })
  }
  // The first view and three revivals: the ends raise the key from 0 to 3, then the fourth and
  // fifth change nothing.
  expect(views.size).toBe(4)
})

test.each([
  ['the calculation engine', () => <ScriptWebView html="" testID="page" />],
  ['the server', () => <PageWebView address="https://demo.example.com" testID="page" />],
])('a page of %s opens no other app', async (_, Page) => {
  const canOpen = jest.spyOn(Linking, 'canOpenURL').mockClear()
  await render(<Page />)
  const page = screen.getByTestId('page', { includeHiddenElements: true })
  // The whitelist lets any address through, so the view's own filter must refuse this one.
  await fireEvent(page, 'shouldStartLoadWithRequest', { nativeEvent: { lockIdentifier: 1, url: 'tel:+43123456' } })
  expect(canOpen).not.toHaveBeenCalled()
})
