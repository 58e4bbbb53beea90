import { fireEvent, render, screen } from '@testing-library/react-native'
import { Image } from 'react-native'

import { ThemedGalleryRoot } from '.'

// All stories are opened, those of large tables included.
jest.setTimeout(120_000)

const entries = () => screen.getAllByRole('button')

test('every story opens, and the last one is still marked after a restart', async () => {
  jest.spyOn(Image, 'getSize').mockImplementation()
  const { unmount } = await render(<ThemedGalleryRoot />)
  const count = entries().length

  for (let index = 0; index < count; index++) {
    await fireEvent.press(entries()[index]!)
    // A story may open with a sheet over everything.
    await fireEvent.press(screen.getByRole('button', { name: 'All stories', includeHiddenElements: true }))
  }

  await unmount()
  await render(<ThemedGalleryRoot />)
  expect(entries().at(-1)).toBeSelected()
})
