/*
 * Renders sheets, opens them through their ref and checks which texts can then be found, and who
 * gets a press of the back button. The first tests share `openSheet`; the later ones render trees
 * of their own, because they need a window, a stack of sheets or a covered screen around them.
 * Calls to `present` and `close` run inside `act`, so that the checks after them see the finished
 * update.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { createRef } from 'react'
import { Text } from 'react-native'

import { pressHardwareBack } from '@/platform/lifecycle/double'
import { Window } from '@/platform/window'

import { TextArea } from '../TextArea'
import { CoveredContext } from '../useIsCovered'
import { BottomSheet, type BottomSheetModal, BottomSheetModalProvider } from '.'

/**
 * Spread last, `sheet` can replace the "alternate" header, which gives the sheet its close
 * control.
 */
const openSheet = async (sheet: object) => {
  const ref = createRef<BottomSheetModal>()
  await render(
    <BottomSheet bottomSheetRef={ref} headerVariant="alternate" title="Groups" {...sheet}>
      <Text>Juniors</Text>
    </BottomSheet>,
  )
  // The content isn't rendered before `present`, so finding it afterwards shows that the sheet has
  // opened.
  expect(screen.queryByText('Juniors')).not.toBeOnTheScreen()
  await act(() => ref.current?.present())
  expect(screen.getByText('Juniors')).toBeOnTheScreen()
}

test("a header's close control closes the sheet, or leaves that to the caller", async () => {
  await openSheet({})
  await fireEvent.press(screen.getByRole('button', { name: 'Close' }))
  expect(screen.queryByText('Juniors')).not.toBeOnTheScreen()

  const onDismiss = jest.fn()
  await openSheet({ onDismiss })
  await fireEvent.press(screen.getByRole('button', { name: 'Close' }))
  expect(onDismiss).toHaveBeenCalledTimes(1)
  // The control has only called `onDismiss`; closing is now up to the caller, so the content
  // stays.
  expect(screen.getByText('Juniors')).toBeOnTheScreen()
})

test("Android's back button closes an open sheet, but not one without a way to close it", async () => {
  await openSheet({})
  await act(() => expect(pressHardwareBack()).toBe(true))
  expect(screen.queryByText('Juniors')).not.toBeOnTheScreen()
  // A closed sheet has given up its back handler, so the press stays unhandled.
  expect(pressHardwareBack()).toBe(false)

  // With neither panning nor a close control, the sheet registers no back handler.
  await openSheet({ enablePanDownToClose: false, headerVariant: 'default' })
  expect(pressHardwareBack()).toBe(false)

  const onDismiss = jest.fn()
  // The "alternate" header still counts as a way to close. With panning off, the back button does
  // what its control does and calls `onDismiss`.
  await openSheet({ enablePanDownToClose: false, onDismiss })
  expect(pressHardwareBack()).toBe(true)
  expect(onDismiss).toHaveBeenCalledTimes(1)
})

const pressBackInWindow = () => fireEvent(screen.getByTestId('window'), 'requestClose')

test('in a window of its own, the back button closes the sheet there before the window is asked', async () => {
  const ref = createRef<BottomSheetModal>()
  const onRequestClose = jest.fn()
  await render(
    <Window testID="window" onRequestClose={onRequestClose}>
      <BottomSheetModalProvider>
        <BottomSheet bottomSheetRef={ref} title="Date" />
      </BottomSheetModalProvider>
    </Window>,
  )
  await act(() => ref.current?.present())
  // The first press ends at the sheet; the second finds none open and reaches `onRequestClose`.
  await pressBackInWindow()
  expect(screen.queryByText('Date')).not.toBeOnTheScreen()
  expect(onRequestClose).not.toHaveBeenCalled()
  await pressBackInWindow()
  expect(onRequestClose).toHaveBeenCalledTimes(1)
})

/**
 * The result keeps the order of this list, not that of the screen. Comparing all of it also proves
 * that the other texts are hidden.
 */
const readable = () =>
  ['Form', 'Date', '2027'].filter((text) => screen.queryByText(text, { includeHiddenElements: false }))

test('only the topmost sheet can be read', async () => {
  const [date, year] = [createRef<BottomSheetModal>(), createRef<BottomSheetModal>()]
  await render(
    <BottomSheetModalProvider>
      <Text>Form</Text>
      <BottomSheet bottomSheetRef={date} title="Date" />
      <BottomSheet aria-label="Year" bottomSheetRef={year}>
        <Text>2027</Text>
      </BottomSheet>
    </BottomSheetModalProvider>,
  )
  await act(() => date.current?.present())
  expect(readable()).toEqual(['Date'])
  await act(() => year.current?.present())
  expect(readable()).toEqual(['2027'])
  await act(() => year.current?.close())
  expect(readable()).toEqual(['Date'])
  await act(() => date.current?.close())
  expect(readable()).toEqual(['Form'])
})

test('a sheet makes way for what covers its screen, and comes back with all that it holds', async () => {
  const ref = createRef<BottomSheetModal>()
  const screens = (isCovered: boolean) => (
    <BottomSheetModalProvider>
      <Text>Form</Text>
      <CoveredContext value={isCovered}>
        <BottomSheet bottomSheetRef={ref} title="Date">
          <TextArea aria-label="Year" />
        </BottomSheet>
      </CoveredContext>
    </BottomSheetModalProvider>
  )
  const { rerender } = await render(screens(false))
  await act(() => ref.current?.present())
  await fireEvent.changeText(screen.getByLabelText('Year'), '2027')
  // Covering sets the sheet aside without unmounting it: it stops hiding "Form" and ignores the
  // back button, while its input keeps "2027".
  await rerender(screens(true))
  expect(readable()).toEqual(['Form'])
  expect(pressHardwareBack()).toBe(false)
  await rerender(screens(false))
  expect(readable()).toEqual(['Date'])
  expect(screen.getByLabelText('Year')).toHaveDisplayValue('2027')
})
