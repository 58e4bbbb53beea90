/*
 * Shows the same people as the table, as a grid of tiles that is filled from `selection.visible`.
 * Taps go to the shared selection actions, and the profile icon is left out where profiles aren't
 * available.
 */
import { FlashList } from '@shopify/flash-list'
import { observer } from 'mobx-react-lite'
import { View } from 'react-native'

import { closesKeyboard } from '@/components'
import { device } from '@/platform/device'
import { useTheme } from '@/theme'

import { AthleteListItem } from './AthleteListItem'
import { type AthleteListProps, NobodyListed } from './AthleteTable'

/** The people to choose from, as tiles. */
export const AthleteTiles = observer(({ selection, actions, hasProfiles, showsUUID }: AthleteListProps) => {
  const { applyStyle, orientation } = useTheme()
  const tabletColumns = orientation === 'landscape' ? 5 : 4
  // Five or four columns on a tablet, depending on how it is held, and two on a phone either way.
  // The number is also the key of the list, so turning a tablet mounts a new list instead of
  // changing the columns of the old one.
  const columns = device.isTablet ? tabletColumns : 2
  return (
    <View style={applyStyle('flex-1 px-3')}>
      <FlashList
        key={columns}
        ListEmptyComponent={<NobodyListed selection={selection} />}
        data={selection.visible}
        keyboardShouldPersistTaps="handled"
        keyExtractor={({ id }) => String(id)}
        numColumns={columns}
        {...closesKeyboard}
        renderItem={({ item }) => (
          <AthleteListItem
            person={item}
            selection={selection}
            showsUUID={showsUUID}
            onPress={actions.choose}
            onPressInfo={hasProfiles ? actions.openProfile : undefined}
          />
        )}
      />
    </View>
  )
})
