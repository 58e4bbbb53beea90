/*
 * Checks which items can be seen after section headers are pressed and the list is given new
 * sections. The helpers build two sections, press a header by its title and read back the visible
 * items in a fixed order.
 */
import { fireEvent, render, screen } from '@testing-library/react-native'
import type { ComponentProps } from 'react'
import { Text } from 'react-native'

import { AnimatedSectionList, type Section } from './AnimatedSectionList'

const section = (id: number, item: string): Section<string> => ({
  id,
  title: `Section ${id}`,
  data: [item],
  renderSection: (text) => <Text>{text}</Text>,
  sectionToggleEnabled: true,
})

/**
 * New objects at each call, so a rerender counts as other sections and sets off the reset.
 */
const twoSections = () => [section(1, 'Wellness'), section(2, 'Injury')]

const list = (props: Partial<ComponentProps<typeof AnimatedSectionList>>) => (
  <AnimatedSectionList initialNumToRender={10} sections={twoSections()} {...props} />
)

/**
 * Closed items stay mounted but hidden, and the query passes over hidden elements.
 */
const shown = () => ['Wellness', 'Injury'].filter((text) => screen.queryByText(text))
const toggle = (id: number) => fireEvent.press(screen.getByRole('button', { name: new RegExp(`Section ${id}`) }))

test('other sections close what was closed at first, unless the user had opened everything', async () => {
  await render(list({ initialSectionsClosed: [1, 2] }))
  expect(shown()).toEqual([])
  await toggle(1)
  expect(shown()).toEqual(['Wellness'])

  await screen.rerender(list({ initialSectionsClosed: [1, 2] }))
  expect(shown()).toEqual([])

  // With both opened, nothing is closed any more, and the reset leaves an empty list of closed
  // sections alone.
  await toggle(1)
  await toggle(2)
  await screen.rerender(list({ initialSectionsClosed: [1, 2] }))
  expect(shown()).toEqual(['Wellness', 'Injury'])
})

test('sections stay closed when the list is told to keep them', async () => {
  await render(list({ disableReset: true }))
  await toggle(2)
  await screen.rerender(list({ disableReset: true }))
  expect(shown()).toEqual(['Wellness'])
})

// The id 0 counts as none: its header can be pressed, but the press changes nothing.
test("items that a section's own way draws close too, and a section without an id never does", async () => {
  const title = 'Section 1'
  const sections: Section<string>[] = [
    { id: 1, title, data: ['Wellness'], renderItem: ({ item }) => <Text>{item}</Text>, sectionToggleEnabled: true },
    section(0, 'Injury'),
  ]
  await render(list({ sections }))
  await toggle(1)
  await toggle(0)
  expect(shown()).toEqual(['Injury'])
})
