/*
 * Checks that a sheet's keyboard state follows both the keyboard's height and the focus of its
 * input, by calling the mocked keyboard handler by hand.
 */
import { KEYBOARD_STATUS, useBottomSheetInternal } from '@gorhom/bottom-sheet'
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native'
import { createRef } from 'react'
import { useGenericKeyboardHandler } from 'react-native-keyboard-controller'

import { TextArea } from '../TextArea'
import { BottomSheet, type BottomSheetModal } from '.'

/**
 * Uses the handler from the hook's latest call; a height of 0 means that the keyboard goes away.
 */
const moveKeyboard = (height: number) =>
  jest.mocked(useGenericKeyboardHandler).mock.lastCall?.[0].onStart?.({ duration: 250, height, progress: 1, target: 1 })

test('a sheet stands above the keyboard from the moment when somebody types in it', async () => {
  const ref = createRef<BottomSheetModal>()
  await render(
    <BottomSheet bottomSheetRef={ref} title="Squad">
      <TextArea aria-label="Name" />
    </BottomSheet>,
  )
  await act(() => ref.current?.present())
  const { animatedKeyboardState } = useBottomSheetInternal()

  // The keyboard moves before the input has the focus, so the sheet must remember the 300 until
  // then.
  moveKeyboard(300)
  await fireEvent(screen.getByLabelText('Name'), 'focus')
  await waitFor(() => expect(animatedKeyboardState.get()).toEqual({ height: 300, status: KEYBOARD_STATUS.SHOWN }))
  // Losing the focus alone doesn't hide it; the height of 0 does.
  await fireEvent(screen.getByLabelText('Name'), 'blur')
  expect(animatedKeyboardState.get().status).toBe(KEYBOARD_STATUS.SHOWN)
  moveKeyboard(0)
  await waitFor(() => expect(animatedKeyboardState.get().status).toBe(KEYBOARD_STATUS.HIDDEN))
})
