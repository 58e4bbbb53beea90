/*
 * Shows the heading and text components together in one story, on a dark padded frame that a
 * decorator puts around it.
 */
import { View } from 'react-native'

import { Body, H1, H2, H3, Subtitle } from '@/components'
import { styled } from '@/theme'

import { lorem } from '../lorem'
import type { Decorator } from '../storyModule'

const Frame = styled(View, 'bg-accent-900 p-4')

/**
 * Gets the story as a component, so it must be drawn as an element.
 */
const inFrame: Decorator = (Story) => (
  <Frame>
    <Story />
  </Frame>
)

export default {
  title: 'Typography',
  component: H1,
  subcomponents: { H2, H3, Subtitle, Body },
  decorators: [inFrame],
}

export const TextStyles = () => (
  <>
    <H1>Heading 1</H1>
    <H2>Heading 2</H2>
    <H3>Heading 3</H3>
    <Subtitle>Subtitle</Subtitle>
    <Body>{lorem(229)}</Body>
  </>
)
