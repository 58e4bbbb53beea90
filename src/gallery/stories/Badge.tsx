/*
 * Shows badges with each mix of icons, and a wall of badges that can be removed one by one. The
 * first story spreads the args it is given and lets later props win, while the second keeps its
 * own list in state.
 */
import { useState } from 'react'
import { View } from 'react-native'

import { Badge } from '@/components'
import { useTheme } from '@/theme'

type BadgeProps = Parameters<typeof Badge>[0]

export default {
  title: 'Badge',
  component: Badge,
  args: { onPress: () => {}, children: 'Hello QPX Gallery!', style: { marginBottom: 4 } },
}

/**
 * In the last badge the text between the tags replaces the children that come with the args.
 */
export const Badges = (args: BadgeProps) => {
  const { applyStyle } = useTheme()
  return (
    <View style={applyStyle('flex-1 p-4 bg-accent-900 items-start')}>
      <Badge {...args} />
      <Badge {...args} leftIcon="calendar" />
      <Badge {...args} rightIcon="close" />
      <Badge {...args} leftIcon="calendar" rightIcon="close" />
      <Badge {...args} hasError leftIcon="calendar" rightIcon="close">
        I have errored :/
      </Badge>
    </View>
  )
}

/**
 * In base 36 the number reads "1." and then digits and letters. Cutting 0 to 11 characters from
 * the front varies the length, and a short fraction can leave nothing.
 */
const randomText = () => (1 + Math.random()).toString(36).slice(Math.floor(Math.random() * 12))

export const BadgeTags = () => {
  const { applyStyle } = useTheme()
  // The initialiser is a function, so the 50 texts are drawn once and not again at each render.
  const [tags, setTags] = useState(() => Array.from({ length: 50 }, randomText))
  return (
    <View style={applyStyle('flex-1 p-4 bg-accent-900 flex-row flex-wrap items-start')}>
      {tags.map((tag, position) => (
        <Badge
          // oxlint-disable-next-line react/no-array-index-key -- two random texts can be the same
          key={position}
          rightIcon="close"
          style={applyStyle('m-1')}
          onPress={() => setTags(tags.filter((_tag, other) => other !== position))}
        >
          {`${tag} (${position + 1})`}
        </Badge>
      ))}
    </View>
  )
}
