/*
 * Draws one item of a level. Whether name is given decides its kind: with it, a folder and a count
 * of people, without it, an avatar and the athlete's names. As memo compares properties, onPress
 * takes the id, so that many items can share one function.
 */
import { memo } from 'react'
import { View } from 'react-native'

import { Avatar, Body, H4, Icon, Touchable } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { peopleCount } from '../../peopleCount'
import type { Display } from '../useDisplay'

interface GroupListItemProps {
  /**
   * Also the key of the avatar: FlashList reuses rows for other items, and a new key keeps one
   * athlete's avatar from passing its state to the next.
   */
  id: number
  /** Groups have one, athletes have two others. */
  name?: string | undefined
  athleteCount?: number | undefined
  firstname?: string | undefined
  lastname?: string | undefined
  /**
   * Text such as "12" becomes 12. A missing value, 0 or text that is no number becomes undefined.
   */
  avatarId?: number | string | undefined
  display: Display
  onPress: (id: number) => void
}

/** A group or an athlete of the level on view: a row, or a tile. */
export const GroupListItem = memo(function GroupListItem({
  id,
  name,
  athleteCount = 0,
  firstname = '',
  lastname = '',
  avatarId,
  display,
  onPress,
}: GroupListItemProps) {
  const { applyStyle, getSize } = useTheme()
  const { t } = useTranslation()
  const isGrid = display === 'grid'
  // A tile puts the first name above the last. A row joins them into one title, which leaves the
  // subtitle undefined and its line out.
  const nameOfAthlete = isGrid ? [firstname, lastname] : [`${firstname} ${lastname}`]
  const [title, subtitle] = name === undefined ? nameOfAthlete : [name, peopleCount(t, athleteCount)]
  const align = applyStyle(isGrid ? 'text-center' : 'text-left')

  return (
    <Touchable
      style={applyStyle(isGrid ? 'items-center gap-1 p-2' : 'flex-row items-center gap-3 px-4 py-2')}
      onPress={() => onPress(id)}
    >
      {name === undefined ? (
        <Avatar key={id} avatarId={Number(avatarId) || undefined} size={getSize('w-12')} />
      ) : (
        <Icon name="folder" size={getSize('w-14')} />
      )}
      <View style={applyStyle(isGrid ? 'w-full' : 'flex-1')}>
        <H4 numberOfLines={2} style={align}>
          {title}
        </H4>
        {subtitle !== undefined && (
          <Body numberOfLines={2} style={align}>
            {subtitle}
          </Body>
        )}
      </View>
    </Touchable>
  )
})
