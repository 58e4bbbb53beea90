/*
 * Draws the switch between grid and list, the number of people and whatever controls the caller
 * adds. The display choice comes from a shared hook rather than from props, so the row needs no
 * callback from the list it stands above.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { View } from 'react-native'

import { Body, Icon } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { peopleCount } from '../peopleCount'
import { useDisplay } from './useDisplay'

interface DisplayRowProps {
  /** Nothing when nobody is listed. */
  athleteCount: number | undefined
  /**
   * Placed after the count, in the same row.
   */
  children?: ReactNode
}

/** Stands above a list of people: how it is shown, and how many there are. */
export const DisplayRow = observer(({ athleteCount, children }: DisplayRowProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { display, toggleDisplay } = useDisplay()
  // Icon and label name what a press leads to, not the present state: in the grid they offer the
  // list.
  const isGrid = display === 'grid'
  return (
    <View style={applyStyle('flex-row items-center gap-3 px-4 py-2')}>
      <Icon
        accessibilityLabel={t(`components.switch-group-sheet.${isGrid ? 'show-list' : 'show-tiles'}`)}
        name={isGrid ? 'view-agenda' : 'view-grid'}
        testID="groups-display-button"
        onPress={toggleDisplay}
      />
      {athleteCount !== undefined && <Body>{peopleCount(t, athleteCount)}</Body>}
      {children}
    </View>
  )
})
