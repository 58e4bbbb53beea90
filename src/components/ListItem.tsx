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
  const iconLabel = useIconLabel()
  const isSwitch = rightElement === 'switch'
  // A checkbox without a value is one that marks the row.
  const isOn = isSwitch ? Boolean(rightElementValue) : rightElementValue !== false
  const press = onPress && (() => onPress(!isOn))

  const content = (
    <>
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
    </>
  )
  const rowStyle = [applyStyle('rounded-md px-4 py-3 bg-accent-700'), style]

  if (isSwitch || rightElement === 'checkbox') {
    return (
      <PressableRow
        activeOpacity={1}
        aria-checked={isOn}
        disabled={disabled}
        role={rightElement}
        style={rowStyle}
        onPress={press}
        {...row}
      >
        {content}
        {isSwitch ? (
          <SwitchMark disabled={disabled} isOn={isOn} offColor={getColor('bg-grayscale-200')} />
        ) : (
          <Icon color={getColor('bg-accent-200')} name={isOn ? 'checkbox-marked' : 'checkbox-blank-outline'} />
        )}
      </PressableRow>
    )
  }

  if (rightElement === 'none') {
    return (
      <PressableRow disabled={disabled} style={rowStyle} onPress={press} {...row}>
        {content}
      </PressableRow>
    )
  }

  const rightIconName = typeof rightElementValue === 'string' ? rightElementValue : 'chevron-right'
  const rightIconLook = { color: rightElementColor ?? getColor('bg-accent-200'), name: rightIconName }
  const pressRight = disabled ? undefined : rightElementOnPress
  const right = (
    <View style={applyStyle('ml-3 self-stretch justify-center')}>
      {rightElement === 'custom' ? (
        rightElementValue
      ) : pressRight ? (
        <Icon {...rightIconLook} accessibilityLabel={iconLabel(rightIconName)} onPress={pressRight} />
      ) : (
        <Icon {...rightIconLook} />
      )}
    </View>
  )
  const holdsButtons = rightElement === 'custom' || pressRight
  return (
    <PressableRow aside={holdsButtons && right} disabled={disabled} style={rowStyle} onPress={press} {...row}>
      {content}
      {!holdsButtons && right}
    </PressableRow>
  )
}
