import { View } from 'react-native'

import { device } from '@/platform/device'
import { useTheme } from '@/theme'

import { longestWord } from './fittingSize'
import { Icon, type IconName } from './Icon'
import { useIconLabel } from './iconLabel'
import { PressableRow, type PressableRowProps } from './PressableRow'
import { Body } from './texts'
import { Touchable } from './Touchable'

const LOOKS = {
  default: { row: 'bg-accent-700', icon: 'text-grayscale-300', title: 'text-grayscale-100' },
  message: {
    row: 'bg-grayscale-900 border border-dashed border-grayscale-600',
    icon: 'text-grayscale-400',
    title: 'text-grayscale-400',
  },
} as const

interface SimpleListItemProps extends PressableRowProps {
  title: string
  leftIconName?: IconName | undefined
  rightIconName?: IconName | undefined
  /** "message" is a notice that stands where rows would. */
  type?: keyof typeof LOOKS | undefined
  /**
   * Called as soon as a finger is put on the icon, so that it can be the handle of a row that is dragged. Nobody else
   * finds it: there must be another way to what it does.
   */
  onRightIconPress?: (() => void) | undefined
  /** Shown only together with `onRightButtonPress`. */
  rightButtonText?: string | undefined
  onRightButtonPress?: (() => void) | undefined
  numberOfLines?: number | undefined
}

/** A row with one text. */
export const SimpleListItem = ({
  title,
  leftIconName,
  rightIconName,
  type = 'default',
  onRightIconPress,
  rightButtonText,
  onRightButtonPress,
  numberOfLines,
  style,
  ...row
}: SimpleListItemProps) => {
  const { applyStyle, getColor, getSize } = useTheme()
  const iconLabel = useIconLabel()
  const look = LOOKS[type]
  const iconLook = { color: getColor(look.icon), size: getSize('leading-6') }
  const hasButton = Boolean(rightButtonText && onRightButtonPress)
  const besideTitle = leftIconName ? iconLook.size + getSize('w-3') : 0
  const letterSize = getSize(device.isTablet ? 'text-base' : 'text-sm') * device.fontScale

  const right = (hasButton || rightIconName) && (
    <View style={applyStyle('flex-row items-center')}>
      {hasButton && (
        <Touchable
          // A notice stands alone, but each row of a list can have such a button.
          aria-label={type === 'default' ? `${rightButtonText}, ${title}` : undefined}
          hitSlop={applyStyle('inset-3')}
          style={applyStyle('ml-3')}
          testID="simplelistitem-right-button"
          onPress={onRightButtonPress}
        >
          <Body style={applyStyle('text-brand-400 font-medium leading-6')}>{rightButtonText}</Body>
        </Touchable>
      )}
      {rightIconName && (
        <Touchable
          activeOpacity={1}
          aria-hidden={Boolean(onRightIconPress)}
          aria-label={iconLabel(rightIconName)}
          delayPressIn={0}
          disabled={!onRightIconPress}
          focusable={false}
          hitSlop={applyStyle('inset-3')}
          role="none"
          style={applyStyle('ml-3')}
          testID="simplelistitem-right-icon"
          onPressIn={onRightIconPress}
        >
          <Icon name={rightIconName} {...iconLook} />
        </Touchable>
      )}
    </View>
  )

  return (
    <PressableRow
      aside={right}
      // Or a large word would be broken, or lie under the button.
      leastWidth={hasButton && device.fontScale > 1 ? besideTitle + longestWord(title, letterSize) : undefined}
      style={[applyStyle(`rounded-md px-4 py-3 ${look.row}`), style]}
      {...row}
    >
      {leftIconName && <Icon name={leftIconName} {...iconLook} style={applyStyle('mr-3')} />}
      <Body numberOfLines={numberOfLines} style={[applyStyle('flex-1 leading-6'), applyStyle(look.title)]}>
        {title}
      </Body>
    </PressableRow>
  )
}
