import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { createRef } from 'react'
import { Text } from 'react-native'

import { pressHardwareBack } from '@/platform/lifecycle/double'

import { BottomSheet, type BottomSheetModal, BottomSheetModalProvider } from '.'

const openSheet = async (sheet: object) => {
  const ref = createRef<BottomSheetModal>()
  await render(
    <BottomSheet bottomSheetRef={ref} headerVariant="alternate" title="Groups" {...sheet}>
      <Text>Juniors</Text>
    </BottomSheet>,
  )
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
  expect(screen.getByText('Juniors')).toBeOnTheScreen()
})

test("Android's back button closes an open sheet, but not one that stays until its caller closes it", async () => {
  await openSheet({})
  await act(() => expect(pressHardwareBack()).toBe(true))
  expect(screen.queryByText('Juniors')).not.toBeOnTheScreen()
  expect(pressHardwareBack()).toBe(false)

  await openSheet({ enablePanDownToClose: false })
  expect(pressHardwareBack()).toBe(false)
})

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
