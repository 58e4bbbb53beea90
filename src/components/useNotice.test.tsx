/*
 * Gives the hook two kinds of failure and reads from the dialogs' double whether a dialog was
 * opened.
 */
import { act, renderHook } from '@testing-library/react-native'

import { openDialogs } from '@/platform/dialogs/double'

import { useNotice } from './useNotice'

test('a failure for want of a session leads to the sign-in, any other stays a notice', async () => {
  const { result } = await renderHook(() => useNotice())
  await act(() => result.current.showFailure({ type: 'NoResponse' }))
  expect(openDialogs).toEqual([])
  const ended = { type: 'KelvoraException', subType: 'NotLoggedInException' }
  await act(() => result.current.showFailure(ended, 'Not saved.'))
  // With no dialog open, the fallback leaves both undefined, so the expectations fail and not the
  // destructuring.
  const { message, buttons } = openDialogs[0] ?? {}
  expect(message).toMatch(/^Not saved\. Your session has expired/)
  expect(buttons?.map(({ text }) => text)).toEqual(['Sign in', 'Cancel'])
})
