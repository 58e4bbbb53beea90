/*
 * Draws one person as a tile with two separate targets: the tile itself, which reports the id
 * through `onPress`, and an optional icon that opens the profile. It holds no state of its own.
 * Being an observer, it reads the selection while rendering and so is drawn again when the
 * selection changes.
 */
import { observer } from 'mobx-react-lite'
import { View } from 'react-native'
import Animated, { ZoomIn } from 'react-native-reanimated'

import { Body, CheckboxMark, Fine, H4, Icon, RadioMark, Touchable } from '@/components'
import { useTranslation } from '@/i18n'
import { device } from '@/platform/device'
import { useTheme } from '@/theme'

import type { AthleteSelection, ListedPerson } from '../../AthleteSelection'
import { useGroups } from '../../GroupsProvider'
import { PersonalProgress } from './PersonalProgress'
import { Picture } from './Picture'

interface AthleteListItemProps {
  selection: AthleteSelection
  person: ListedPerson
  showsUUID: boolean
  onPress: (id: number) => void
  /** Without it nobody may see more of the person. */
  onPressInfo: ((id: number) => void) | undefined
}

/** Somebody to choose, as a tile. */
export const AthleteListItem = observer((props: AthleteListItemProps) => {
  const { selection, person, showsUUID, onPress, onPressInfo } = props
  const { applyStyle, getSize } = useTheme()
  const { t } = useTranslation()
  const groups = useGroups()
  // Shown only when there is something to show; `usernameApart` decides that for this person.
  const username = groups.usernameApart(person)
  const { id, firstName, lastName, uuid } = person
  const { allowsGroupEntry, isKiosk } = selection
  const isSelected = selection.selected.has(id)
  // Where a form can be entered for a group, several people may be ticked, hence a checkbox;
  // otherwise the marks are radio buttons.
  const role = allowsGroupEntry ? 'checkbox' : 'radio'

  // At a kiosk a tap isn't a choice that stays, so the tile is a plain button there, with neither
  // a checked state nor a mark. The top row has a fixed height, which keeps pictures level whether
  // or not it holds anything, and its right padding leaves room for the profile icon.
  return (
    <View style={applyStyle(`flex-1 m-1 rounded-lg ${isSelected ? 'bg-accent-600' : 'bg-accent-700'}`)}>
      <Touchable
        aria-checked={isKiosk ? undefined : isSelected}
        role={isKiosk ? 'button' : role}
        style={applyStyle('items-center gap-1 p-3')}
        testID={`athlete-${id}`}
        onPress={() => onPress(id)}
      >
        <View style={applyStyle('flex-row items-center gap-2 w-full h-6 pr-8')}>
          <PersonalProgress id={id} selection={selection} />
          {!isKiosk && <ChoiceMark isSelected={isSelected} role={role} />}
        </View>
        <Picture person={person} size={getSize(device.isTablet ? 'w-20' : 'w-16')} />
        <H4 numberOfLines={2} style={applyStyle('text-center')}>
          {firstName}
        </H4>
        <Body numberOfLines={1} style={applyStyle('text-center')}>
          {lastName}
        </Body>
        {username ? <Fine style={applyStyle('text-center')}>{username}</Fine> : null}
        {showsUUID && uuid ? <Fine style={applyStyle('text-center')}>{uuid}</Fine> : null}
      </Touchable>
      {/* Beside the tile's own button: a screen reader finds none inside another. */}
      {onPressInfo && (
        <Icon
          accessibilityLabel={`${t('screens.athlete-selection.view-profile')}, ${groups.nameOf(person)}`}
          name="information-outline"
          style={applyStyle('absolute top-3 right-3')}
          onPress={() => onPressInfo(id)}
        />
      )}
    </View>
  )
})

/**
 * The unticked box is returned without the animated wrapper. Ticking therefore mounts the wrapper
 * anew, and that is what plays the zoom of 200 ms; unticking swaps the plain box back at once.
 */
const ChoiceMark = ({ role, isSelected }: { role: 'checkbox' | 'radio'; isSelected: boolean }) => {
  if (role === 'radio') return <RadioMark selected={isSelected} />
  if (!isSelected) return <CheckboxMark checked={false} />
  return (
    <Animated.View entering={ZoomIn.duration(200)}>
      <CheckboxMark checked />
    </Animated.View>
  )
}
