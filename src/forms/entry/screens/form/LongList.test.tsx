/*
 * Checks `LongList` with 1000 rows: that few are drawn, that a jump replaces them, and that fast
 * scrolling shows sketches before rows. No layout events are fired here, so heights stay at the
 * estimate of 100 and offsets translate directly into row numbers.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { createRef, type Ref } from 'react'
import { Text } from 'react-native'

import { LongList, type LongListHandle } from './LongList'

const rows = Array.from({ length: 1000 }, (_, index) => ({ key: `Row ${index}` }))

const showList = (ref: Ref<LongListHandle> = null) =>
  render(
    <LongList
      ref={ref}
      estimateHeight={() => 100}
      renderRow={({ key }) => <Text>{key}</Text>}
      renderSketch={({ key }) => <Text>{`Sketch of ${key}`}</Text>}
      rows={rows}
      testID="list"
    />,
  )

afterEach(() => jest.useRealTimers())

test('only rows near the screen exist, until the list goes to another one', async () => {
  const list = createRef<LongListHandle>()
  await showList(list)
  expect(screen.getByText('Row 0')).toBeOnTheScreen()
  // The pattern matches sketches as well, so both count towards the limit.
  expect(screen.getAllByText(/Row/).length).toBeLessThan(50)

  // The list asks for rows 897 up to, but not including, 910, which leaves row 0 out.
  await act(() => list.current?.scrollToRow(900))
  expect(screen.getByText('Row 900')).toBeOnTheScreen()
  expect(screen.queryByText('Row 0')).not.toBeOnTheScreen()
})

test('a fling passes sketches, and the rows stand where it ends', async () => {
  // On a busy machine it would end before anybody has looked.
  jest.useFakeTimers()
  await showList()
  // At 100 a row, the last offset of 30,000 puts row 300 at the top.
  for (const y of [10_000, 20_000, 30_000]) {
    await fireEvent.scroll(screen.getByTestId('list'), { nativeEvent: { contentOffset: { x: 0, y } } })
  }
  expect(screen.getByText('Sketch of Row 300')).toBeOnTheScreen()
  expect(await screen.findByText('Row 300')).toBeOnTheScreen()
  expect(screen.queryByText('Sketch of Row 300')).not.toBeOnTheScreen()
})
