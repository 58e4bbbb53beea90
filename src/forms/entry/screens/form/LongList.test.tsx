import { act, render, screen } from '@testing-library/react-native'
import { createRef } from 'react'
import { Text } from 'react-native'

import { LongList, type LongListHandle } from './LongList'

test('only rows near the screen exist, until the list goes to another one', async () => {
  const list = createRef<LongListHandle>()
  const rows = Array.from({ length: 1000 }, (_, index) => ({ key: `Row ${index}` }))
  await render(
    <LongList ref={list} estimateHeight={() => 100} renderRow={({ key }) => <Text>{key}</Text>} rows={rows} />,
  )
  expect(screen.getByText('Row 0')).toBeOnTheScreen()
  expect(screen.getAllByText(/Row/).length).toBeLessThan(50)

  await act(() => list.current?.scrollToRow(900))
  expect(screen.getByText('Row 900')).toBeOnTheScreen()
  expect(screen.queryByText('Row 0')).not.toBeOnTheScreen()
})
