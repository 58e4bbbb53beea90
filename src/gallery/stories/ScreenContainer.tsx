/*
 * Shows the screen container with its different headers around the same test screen. The shared
 * args supply the screen name and the back button, and each story adds the props for its own
 * variant after spreading them, so the story's props win over args of the same name.
 */
import { useState } from 'react'
import { SafeAreaView } from 'react-native-safe-area-context'

import { Body, H1, H2, ScreenContainer, SearchBar } from '@/components'
import { useTheme } from '@/theme'

import { NavigationFrame } from '../NavigationFrame'
import { TestScreen } from '../TestScreen'

type ScreenContainerProps = Parameters<typeof ScreenContainer>[0]

const EVENT = 'Alpine Junior Cup 2022'

export default {
  title: 'Screen Container',
  component: ScreenContainer,
  args: { screenName: EVENT, showBackButton: true },
  decorators: [NavigationFrame],
}

/**
 * Stands in as the sticky part of the header; both handlers do nothing, so it shows layout and not
 * searching.
 */
const Search = () => <SearchBar handleClear={() => {}} handleSearch={() => {}} />

export const DefaultNavigation = (args: ScreenContainerProps) => (
  <ScreenContainer {...args}>
    <TestScreen />
  </ScreenContainer>
)

export const CollapsibleHeader = (args: ScreenContainerProps) => (
  <ScreenContainer {...args} collapsible>
    <TestScreen />
  </ScreenContainer>
)

export const NoHeader = (args: ScreenContainerProps) => (
  <ScreenContainer {...args} hideHeader>
    <TestScreen />
  </ScreenContainer>
)

export const StickyHeader = (args: ScreenContainerProps) => (
  <ScreenContainer {...args} subHeader={<Search />}>
    <TestScreen />
  </ScreenContainer>
)

export const StickyAndCollapsibleHeader = (args: ScreenContainerProps) => (
  <ScreenContainer {...args} collapsible subHeader={<Search />}>
    <TestScreen />
  </ScreenContainer>
)

/**
 * Leaves out the bottom edge, because this sits at the top of the screen and bottom inset padding
 * would only add a gap above the content.
 */
const GroupHeader = () => {
  const { applyStyle } = useTheme()
  return (
    <SafeAreaView edges={['top', 'left', 'right']} style={applyStyle('p-4 pb-6 bg-accent-800')}>
      <H1 style={applyStyle('mb-8')}>Group</H1>
      <Body>Alpine Sports Institute</Body>
      <H2>{EVENT}</H2>
    </SafeAreaView>
  )
}

export const CustomHeader = (args: ScreenContainerProps) => {
  // The initialiser runs once, so customHeader receives the same element on each render of the
  // story and React has no new props to draw it for.
  const [header] = useState(() => <GroupHeader />)
  return (
    <ScreenContainer {...args} customHeader={header}>
      <TestScreen />
    </ScreenContainer>
  )
}
