/*
 * Shows the card with different icons, categories, text lengths and an element on its right side.
 * The stories take their title from the shared args and override it where they need another, which
 * works because the args are spread first.
 */
import type { ComponentType } from 'react'
import { TouchableOpacity, View } from 'react-native'

import { Card, Icon } from '@/components'
import { useTheme } from '@/theme'

import { lorem } from '../lorem'

type CardProps = Parameters<typeof Card>[0]

/**
 * A decorator gets the story as a component and renders it inside its own view, so the stories
 * need no margin of their own.
 */
const SideMargin = (Story: ComponentType) => (
  <View style={{ marginHorizontal: 16 }}>
    <Story />
  </View>
)

export default { title: 'Card', component: Card, args: { title: 'Title' }, decorators: [SideMargin] }

/**
 * Long enough to flow over several lines: 20 characters of its own and 225 of filler.
 */
const LONG_TEXT = `Condimentum nostra? ${lorem(225)}`

export const Default = (args: CardProps) => <Card {...args} />

/**
 * The button shows only an icon, so the label is what gives it a name for screen readers.
 */
export const RightSideRender = (args: CardProps) => {
  const { applyStyle, getColor } = useTheme()
  return (
    <Card
      {...args}
      rightSideRender={
        <TouchableOpacity aria-label="More" role="button" style={applyStyle('h-full px-4 items-center flex-row')}>
          <Icon color={getColor('text-grayscale-400')} name="dots-vertical" size={24} />
        </TouchableOpacity>
      }
      subtitle={LONG_TEXT}
    />
  )
}

export const CustomIcon = (args: CardProps) => <Card {...args} iconName="rocket" />

/**
 * The fragment adds no view, so the cards and the coloured views become direct children of the
 * decorator's margin view.
 */
export const Categories = (args: CardProps) => {
  const { applyStyle } = useTheme()
  return (
    <>
      <Card {...args} category="event" title="Event" />
      <Card {...args} category="dashboard" title="Dashboard" />
      <Card {...args} category="report" title="Report" />
      <Card {...args} category="folder" title="Group" />
      <View style={applyStyle('bg-accent-50')} />
      <View style={applyStyle('bg-accent-100')} />
      <View style={applyStyle('bg-accent-200')} />
      <View style={applyStyle('bg-accent-300')} />
    </>
  )
}

export const WithSubtitle = (args: CardProps) => <Card {...args} subtitle="Subtitle" />
export const WithLongSubtitle = (args: CardProps) => <Card {...args} subtitle={LONG_TEXT} />
export const WithLongTitle = (args: CardProps) => <Card {...args} title={LONG_TEXT} />
export const WithLongTitleAndSubtitle = (args: CardProps) => <Card {...args} subtitle={LONG_TEXT} title={LONG_TEXT} />
