/*
 * Shows the section list in two ways. In the first story each section holds a single item that is
 * itself an array of events, drawn by a nested list. In the second the sections hold events or a
 * note directly and differ in title, icon and footer. The sections are built once, at module
 * level, and theme styles are looked up only when the components inside them render.
 */
import { FlatList, View } from 'react-native'

import { AnimatedSectionList, Body, Card, H2, H4, type Section } from '@/components'
import { useTheme } from '@/theme'

import { EVENTS_LIST, type SampleEvent } from '../eventsList'
import { lorem } from '../lorem'

export default { title: 'Animated Section List', component: AnimatedSectionList }

const LONG_TITLE = 'This list has a really long title. Look how super long this title is!'

/**
 * Keys are positions because the same events can occur several times in one list, which would make
 * their names clash.
 */
const EventCards = ({ events, title }: { events: readonly SampleEvent[]; title: string }) => {
  const { applyStyle } = useTheme()
  return (
    <FlatList
      data={events}
      keyExtractor={(_event, index) => String(index)}
      ListEmptyComponent={<Body>{`${title} list is empty!`}</Body>}
      maxToRenderPerBatch={3}
      removeClippedSubviews
      renderItem={({ item: { name, description } }) => (
        <Card style={applyStyle('mb-2')} subtitle={description} title={name} />
      )}
      style={applyStyle('flex overflow-hidden')}
    />
  )
}

/** A section of one item, which is a list of its own. */
const listSection = (id: number, title: string, times: number): Section<readonly SampleEvent[]> => ({
  id,
  title,
  data: [Array.from({ length: times }, () => EVENTS_LIST).flat()],
  // The nested list shows its own empty text. With times 0 the data is [[]]: the section still has
  // one item, so this runs and gets an empty array.
  renderSection: (events) => <EventCards events={events} title={title} />,
  sectionToggleEnabled: true,
})

/**
 * The last argument repeats the four sample events: 2 gives 8 cards, 3 gives 12, and 0 gives none.
 */
const LISTS = [
  listSection(1, 'Medical', 1),
  listSection(2, 'HCPS', 2),
  listSection(3, 'Wellness Reports', 0),
  listSection(4, 'Sports', 3),
  listSection(5, 'Empty List', 0),
  listSection(6, LONG_TITLE, 3),
]

export const EventListExample = () => {
  const { applyStyle } = useTheme()
  return <AnimatedSectionList contentContainerStyle={applyStyle('bg-accent-900')} sections={LISTS} />
}

interface Note {
  header: string
  description: string
}

const NoteText = ({ header, description }: Note) => {
  const { applyStyle } = useTheme()
  return (
    <View style={applyStyle('mb-6')}>
      <H4>{header}</H4>
      <Body>{description}</Body>
    </View>
  )
}

const EventCard = ({ name, description }: SampleEvent) => {
  const { applyStyle } = useTheme()
  return <Card style={applyStyle('mb-2 mx-4')} subtitle={description} title={name} />
}

const events = (title: Section['title'], data: readonly SampleEvent[]): Section<SampleEvent> => ({
  title,
  data,
  // Returns a component and does not build the card here, because the card needs the theme hook,
  // which may only be called while a component renders.
  renderItem: ({ item }) => <EventCard {...item} />,
})

const note = (header: string, description: string): Section<Note> => ({
  data: [{ header, description }],
  renderSection: (item) => <NoteText {...item} />,
})

/**
 * Properties written after a spread add to or replace those of the helper. A note has neither id
 * nor title of its own, so the one that is given only an id stays without a header.
 */
const VARIANTS: readonly Section[] = [
  { ...events(<H2>Icon</H2>, EVENTS_LIST), renderIcon: true },
  {
    ...note('Lorem ipsum', lorem(127)),
    id: 'Icon + Collapsible',
    title: 'Icon + Collapsible',
    renderIcon: 'pencil',
    sectionToggleEnabled: true,
  },
  { ...note('This section does not have a section header', lorem(109)), id: 'Needs a title' },
  events('Empty List', []),
  { ...events(<H2>{LONG_TITLE}</H2>, EVENTS_LIST), id: 'Long title' },
]

/**
 * The footer appears only for a section that has no data and a plain string title, here "Empty
 * List is empty". An element as title could not be put into the text, so those sections get null.
 */
export const Variants = () => {
  const { applyStyle } = useTheme()
  return (
    <AnimatedSectionList
      contentContainerStyle={applyStyle('bg-accent-900')}
      renderSectionFooter={({ section: { title, data } }) =>
        data.length === 0 && typeof title === 'string' ? (
          <Body style={applyStyle('p-4 bg-accent-600')}>{`${title} is empty`}</Body>
        ) : null
      }
      sections={VARIANTS}
      stickyHeaderHiddenOnScroll
    />
  )
}
