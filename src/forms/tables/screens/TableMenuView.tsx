/*
 * Shows a table's menu as a tooltip at the place the menu gives, and passes choosing and closing
 * back to it.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { useSharedValue } from 'react-native-reanimated'

import { TooltipMenu } from '@/components'
import { useTheme } from '@/theme'

import type { TableMenu } from '../TableMenu'

export const TableMenuView = observer(({ menu }: { menu: TableMenu }) => {
  const { applyStyle, getColor } = useTheme()
  const coords = useSharedValue(menu.location)
  const { location } = menu
  // The shared value takes only the first location by itself; later ones have to be carried over
  // here.
  useEffect(() => coords.set(location), [coords, location])

  const danger = { iconColor: getColor('text-danger-400'), textStyle: applyStyle('text-danger-400') }
  // An entry without `run` can't be pressed and stands as a title among the others.
  const title = { textStyle: applyStyle('text-grayscale-400'), style: applyStyle('flex-none') }
  return (
    <TooltipMenu
      closeTooltip={() => menu.close()}
      tooltipCoords={coords}
      tooltipOptions={menu.entries.map((entry) => ({
        text: entry.text,
        ...(entry.icon && { icon: entry.icon }),
        ...(entry.isDangerous && danger),
        ...(entry.run ? { onPress: () => menu.choose(entry) } : title),
      }))}
      tooltipVisible={menu.isOpen}
    />
  )
})
