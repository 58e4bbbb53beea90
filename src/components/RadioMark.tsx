import { useTheme } from '@/theme'

import { Icon } from './Icon'

/** Takes no touches and is silent: the row around it is pressed, and tells whether it's selected. */
export const RadioMark = ({ selected, readOnly }: { selected: boolean; readOnly?: boolean | undefined }) => {
  const { getColor } = useTheme()
  const activeColor = selected ? 'text-brand-500' : 'text-grayscale-400'
  return (
    <Icon
      color={getColor(readOnly ? 'text-grayscale-600' : activeColor)}
      name={selected ? 'radiobox-marked' : 'radiobox-blank'}
    />
  )
}
