import { Window, type WindowProps } from '@/platform/window'

import { useDeparture } from './ArrivalCover'
import { useIsCovered } from './useIsCovered'

/** A window that belongs to a screen: it shows only while nothing covers that. */
export const ScreenWindow = ({ visible = true, ...window }: WindowProps) => {
  const isCovered = useIsCovered()
  useDeparture(visible)
  return <Window visible={visible && !isCovered} {...window} />
}
