/*
 * Lists the stories of all registered modules, filters them by text and shows the chosen one over
 * the whole screen. The modules are turned into groups of entries once, when this module loads;
 * the list and the preview then work on those. Choosing an entry stores its id, so the list can
 * mark it later, and swaps the list for the preview until the menu icon leads back.
 */
import { type ComponentType, useState } from 'react'
import { ScrollView, TextInput, View } from 'react-native'
import { SafeAreaView } from 'react-native-safe-area-context'

import { Body, H3, H4, Icon, Touchable } from '@/components'
import { matcherOf } from '@/i18n'
import { lifecycle } from '@/platform/lifecycle'
import { openStore } from '@/platform/key-value'
import { styled, useTheme } from '@/theme'

import { getStories } from './registry'
import type { Story, StoryMeta } from './storyModule'

interface Entry {
  id: string
  title: string
  Page: ComponentType
}

/** The story with its arguments, inside the module's wrappers. */
const pageOf = (Story: Story, { args, decorators = [] }: StoryMeta) =>
  decorators.reduce<ComponentType>(
    (Inner, decorate) => () => decorate(Inner),
    () => <Story {...args} />,
  )

/**
 * Puts a space only between a small letter and a capital: "ActionBar" becomes "Action Bar", while
 * "URLInput" stays as it is.
 */
const spaced = (name: string) => name.replaceAll(/([a-z])([A-Z])/g, '$1 $2')

/**
 * Built outside of any component, so each `Page` stays the same component between renders. Made
 * during a render, it would be a new type each time, and React would mount the story anew and lose
 * its state. Exports that aren't functions are left out.
 */
const groups = getStories().map(({ default: meta, ...stories }) => ({
  title: meta.title,
  entries: Object.entries(stories).flatMap(([name, Story]): Entry[] =>
    typeof Story === 'function'
      ? [{ id: `${meta.title}/${name}`, title: spaced(name), Page: pageOf(Story, meta) }]
      : [],
  ),
}))

/**
 * The group's title is matched along with the story's, and a group with no entries left disappears
 * with its heading.
 */
const matching = (filter: string) => {
  const matches = matcherOf(filter)
  return groups
    .map(({ title, entries }) => ({
      title,
      entries: entries.filter((entry) => matches(title, entry.title)),
    }))
    .filter(({ entries }) => entries.length > 0)
}

const Frame = styled(SafeAreaView, 'flex-1 bg-accent-900')
const Bar = styled(View, 'flex-row items-center px-4 py-3 bg-accent-800')
const Filter = styled(TextInput, 'm-4 px-3 py-2 rounded-md border border-grayscale-600 text-grayscale-50')
const Row = styled(Touchable, 'px-8 py-2', { isSelected: 'bg-accent-700' })

const Preview = ({ entry: { id, Page }, onBack }: { entry: Entry; onBack: () => void }) => {
  const { applyStyle } = useTheme()
  return (
    <Frame>
      <Bar>
        <Icon accessibilityLabel="All stories" name="menu" onPress={onBack} />
        <Body style={applyStyle('ml-4')}>{id}</Body>
      </Bar>
      <View style={applyStyle('flex-1')}>
        <Page />
      </View>
    </Frame>
  )
}

const EntryList = ({ selectedId, onSelect }: { selectedId: string; onSelect: (entry: Entry) => void }) => {
  const { applyStyle, getColor } = useTheme()
  const [filter, setFilter] = useState('')
  return (
    <Frame>
      <Filter
        onChangeText={setFilter}
        placeholder="Find a component or story"
        placeholderTextColor={getColor('text-grayscale-400')}
      />
      <ScrollView>
        {matching(filter).map(({ title, entries }) => (
          <View key={title} style={applyStyle('mb-4')}>
            <H3 style={applyStyle('px-4 py-2')}>{title}</H3>
            {entries.map((entry) => (
              <Row
                key={entry.id}
                aria-selected={entry.id === selectedId}
                isSelected={entry.id === selectedId}
                onPress={() => onSelect(entry)}
              >
                <H4>{entry.title}</H4>
              </Row>
            ))}
          </View>
        ))}
      </ScrollView>
    </Frame>
  )
}

const SELECTION = 'selection'

/** Opens on the list of stories, where the one that was last shown is marked, also after a restart. */
const GalleryRoot = () => {
  // The initializers run on the first render only, so the store is opened and read once.
  const [store] = useState(() => openStore('gallery'))
  const [selectedId, setSelectedId] = useState(() => store.get(SELECTION) ?? '')
  const [openEntry, setOpenEntry] = useState<Entry>()

  // The preview replaces the list, which unmounts it: on the way back the filter is empty again.
  if (openEntry) return <Preview entry={openEntry} onBack={() => setOpenEntry(undefined)} />
  return (
    <EntryList
      onSelect={(entry) => {
        // The store serves the next start, the state marks the row in this one. A stored id that
        // no story has any more marks nothing.
        store.set(SELECTION, entry.id)
        setSelectedId(entry.id)
        setOpenEntry(entry)
      }}
      selectedId={selectedId}
    />
  )
}

/**
 * Gives back the component itself, not an element, so the caller has to create one. It is the same
 * component at every call.
 */
export const getGalleryRoot = () => {
  lifecycle.hideSplash()
  return GalleryRoot
}
