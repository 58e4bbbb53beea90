/*
 * Checks which button, if any, stands at the right of the input, by the name that screen readers
 * get.
 */
import { render, screen } from '@testing-library/react-native'

import { TextArea } from './TextArea'

type Props = Parameters<typeof TextArea>[0]

test.each<[string, Props, string[]]>([
  ['an icon', { rightIcon: 'close-circle' }, ['Clear']],
  ['an icon that waits for the focus', { rightIcon: 'close-circle', showRightIconOnFocus: true }, []],
  ['an error', { hasError: true }, ['Error']],
  ['an error and an icon', { hasError: true, hideErrorIcon: true, rightIcon: 'close-circle' }, ['Clear']],
  ['an error without its icon', { hasError: true, hideErrorIcon: true }, []],
])('at the right of a text area with %s', async (_, props, names) => {
  // Without a handler the icon would be a plain view, and no case would find a button.
  await render(<TextArea rightIconOnPress={() => {}} {...props} />)
  expect(screen.queryAllByRole('button').map((button) => button.props['accessibilityLabel'])).toEqual(names)
})
