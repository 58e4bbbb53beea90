import type { ReactElement, ReactNode } from 'react'
import { Image, type ImageSourcePropType, type StyleProp, type TextStyle, View, type ViewStyle } from 'react-native'

import { useTheme } from '@/theme'

import { Icon, type IconName } from './Icon'
import { useIconLabel } from './iconLabel'
import { PressableRow, type PressableRowProps } from './PressableRow'
import { SwitchMark } from './SwitchMark'
import { H4, Subtitle } from './texts'

interface ListItemProps extends Omit<PressableRowProps, 'onPress'> {
  iconName?: IconName | undefined
  iconColor?: string | undefined
  leftImage?: ImageSourcePropType | undefined
  title?: string | undefined
  titleStyle?: StyleProp<TextStyle>
  description?: ReactNode
  /** Style of the column of texts. */
  containerStyle?: StyleProp<ViewStyle>
  rightElement?: 'icon' | 'chevron-right' | 'switch' | 'checkbox' | 'custom' | 'none' | undefined
  /** The icon's name, the position of the switch or checkbox, or the custom element itself. */
  rightElementValue?: IconName | boolean | ReactElement | null | undefined
  /** Makes the right icon a button of its own. */
  rightElementOnPress?: (() => void) | undefined
  rightElementColor?: string | undefined
  /** A row with a switch or a checkbox says which position the user wants. */
  onPress?: ((isOn: boolean) => void) | undefined
}

type RightElementProps = Pick<
  ListItemProps,
  'rightElement' | 'rightElementValue' | 'rightElementOnPress' | 'rightElementColor' | 'disabled' | 'title'
>

const isOn = ({ rightElement, rightElementValue }: RightElementProps) =>
  // A checkbox without a value is one that marks the row.
  rightElement === 'checkbox' ? rightElementValue !== false : Boolean(rightElementValue)

const RightElement = (props: RightElementProps) => {
  const { rightElement, rightElementValue, rightElementOnPress, rightElementColor, disabled, title } = props
  const { getColor } = useTheme()
  const iconLabel = useIconLabel()
  if (rightElement === 'custom') return rightElementValue
  if (rightElement === 'switch') {
    return <SwitchMark disabled={disabled} isOn={isOn(props)} />
  }
  const color = rightElementColor ?? getColor('bg-accent-200')
  if (rightElement === 'checkbox') {
    return <Icon color={color} name={isOn(props) ? 'checkbox-marked' : 'checkbox-blank-outline'} />
  }
  const name = typeof rightElementValue === 'string' ? rightElementValue : 'chevron-right'
  if (!rightElementOnPress || disabled) return <Icon color={color} name={name} />
  // Each row of a list has such a button.
  const label = [iconLabel(name), title].filter(Boolean).join(', ')
  return <Icon accessibilityLabel={label} color={color} name={name} onPress={rightElementOnPress} />
}

/** A row of settings: a picture or an icon, texts, and at the end what the row leads to or switches. */
export const ListItem = ({
  iconName,
  iconColor,
  leftImage,
  title,
  titleStyle,
  description,
  containerStyle,
  rightElement,
  rightElementValue,
  rightElementOnPress,
  rightElementColor,
  disabled,
  onPress,
  style,
  ...row
}: ListItemProps) => {
  const { applyStyle, getColor } = useTheme()
  const end = { rightElement, rightElementValue, rightElementOnPress, rightElementColor, disabled, title }
  const right = rightElement !== 'none' && (
    <View style={applyStyle('ml-3 self-stretch justify-center')}>
      <RightElement {...end} />
    </View>
  )
  const canHoldButtons = rightElement === 'custom' || Boolean(rightElementOnPress)
  const isControl = rightElement === 'switch' || rightElement === 'checkbox'

  return (
    <PressableRow
      aside={canHoldButtons && right}
      disabled={disabled}
      style={[applyStyle('rounded-md px-4 py-3 bg-accent-700'), style]}
      onPress={onPress && (() => onPress(!isOn(end)))}
      {...(isControl && { activeOpacity: 1, 'aria-checked': isOn(end), role: rightElement })}
      {...row}
    >
      {(leftImage || iconName) && (
        <View style={applyStyle('mr-3 rounded-full overflow-hidden items-center justify-center')}>
          {leftImage && <Image source={leftImage} style={applyStyle('w-10 h-10')} />}
          {iconName && <Icon color={iconColor ?? getColor('bg-brand-500')} name={iconName} />}
        </View>
      )}
      <View style={[applyStyle('flex-1'), containerStyle]}>
        {title !== undefined && <H4 style={titleStyle}>{title}</H4>}
        {typeof description === 'string' ? (
          <Subtitle style={applyStyle('text-accent-300')}>{description}</Subtitle>
        ) : (
          description
        )}
      </View>
      {!canHoldButtons && right}
    </PressableRow>
  )
}
