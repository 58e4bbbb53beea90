/*
 * Puts a round icon or picture, a title and an optional subtitle into a pressable row, with room
 * for the caller's own content on both sides. The category gives the circle its colour, and its
 * icon if no other is given. With enlarged texts the card works out the width that its longest
 * word needs and passes it to PressableRow, next to the content for the right side.
 */
import { memo, type ReactNode } from 'react'
import { Image, View } from 'react-native'

import { imageSource } from '@/api'
import { device } from '@/platform/device'
import { useTheme } from '@/theme'

import { CATEGORY_COLORS, CATEGORY_ICONS, type CardCategory } from './categories'
import { longestWord } from './fittingSize'
import { Icon, type IconName } from './Icon'
import { PressableRow, type PressableRowProps } from './PressableRow'
import { H4, Subtitle } from './texts'

interface CardProps extends PressableRowProps {
  title: string
  /**
   * An empty text counts as none: it isn't drawn, and the title gets its two lines.
   */
  subtitle?: string | undefined
  /** Takes the place of the category's icon. */
  iconName?: IconName | undefined
  /** A picture in the place of the icon. */
  iconImageUrl?: string | undefined
  leftSideRender?: ReactNode
  rightSideRender?: ReactNode
  category?: CardCategory | undefined
  /**
   * Without it the picture is gone as well, since both stand in the same circle.
   */
  showIcon?: boolean | undefined
  /** Counts only beside a subtitle: a title that stands alone has two lines. */
  titleLines?: number | undefined
  subtitleLines?: number | undefined
}

/** A row of a list of forms, dashboards, reports or folders. */
export const Card = memo(function Card({
  title,
  subtitle,
  iconName,
  iconImageUrl,
  leftSideRender,
  rightSideRender,
  category = 'event',
  showIcon = true,
  titleLines = 1,
  subtitleLines = 1,
  style,
  ...row
}: CardProps) {
  const { applyStyle, getColor, getSize } = useTheme()
  const circle = `w-11 h-11 m-2 mr-0 rounded-full overflow-hidden items-center justify-center ${CATEGORY_COLORS[category]}`
  // What the text can't use: the circle with its left margin, and the padding on both sides of the
  // text. That is 44 + 8 + 2 * 12 = 76 with an icon and 24 without. It has to follow the classes
  // of the circle and of the text's box.
  const besideTitle = (showIcon ? getSize('w-11') + getSize('w-2') : 0) + 2 * getSize('w-3')
  const wordOf = (text: string, size: string) => longestWord(text, getSize(size) * device.fontScale)
  // Either text can hold the widest word, as a long word in the smaller subtitle can outgrow a
  // short title. Each is measured at its own size.
  const word = Math.max(
    wordOf(title, device.isTablet ? 'text-lg' : 'text-base'),
    wordOf(subtitle ?? '', device.isTablet ? 'text-base' : 'text-sm'),
  )
  // With the icon and a widest word of 150 points, the least width is 76 + 150 = 226.
  return (
    <PressableRow
      aside={rightSideRender}
      // Or a large word would be broken.
      leastWidth={device.fontScale > 1 ? besideTitle + word : undefined}
      style={[applyStyle('rounded-md bg-accent-700'), style]}
      {...row}
    >
      {showIcon && (
        <View style={applyStyle(circle)}>
          {iconImageUrl ? (
            <Image resizeMode="cover" source={imageSource(iconImageUrl)} style={applyStyle('w-full h-full')} />
          ) : (
            <Icon color={getColor('text-grayscale-800')} name={iconName ?? CATEGORY_ICONS[category]} />
          )}
        </View>
      )}
      {leftSideRender}
      <View style={applyStyle('flex-1 px-3 py-3')}>
        <H4 numberOfLines={subtitle ? titleLines : 2}>{title}</H4>
        {subtitle ? (
          <Subtitle numberOfLines={subtitleLines} style={applyStyle('text-grayscale-300')}>
            {subtitle}
          </Subtitle>
        ) : null}
      </View>
    </PressableRow>
  )
})
