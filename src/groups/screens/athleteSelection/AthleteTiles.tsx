import { FlashList } from '@shopify/flash-list'
import { observer } from 'mobx-react-lite'
import { View } from 'react-native'

import { Body, closesKeyboard } from '@/components'
import { useTranslation } from '@/i18n'
import { device } from '@/platform/device'
import { useTheme } from '@/theme'

import { AthleteListItem } from './AthleteListItem'
import type { AthleteListProps } from './AthleteTable'

/** The people to choose from, as tiles. */
export const AthleteTiles = observer(({ selection, actions, hasProfiles, showsUUID }: AthleteListProps) => {
  const { applyStyle, orientation } = useTheme()
  const { t } = useTranslation()
  const tabletColumns = orientation === 'landscape' ? 5 : 4
  const columns = device.isTablet ? tabletColumns : 2
  return (
    <View style={applyStyle('flex-1 px-3')}>
      <FlashList
        key={columns}
        ListEmptyComponent={
          <Body style={applyStyle('p-4 text-center')}>{t('screens.athlete-selection.no-results-found')}</Body>
        }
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
