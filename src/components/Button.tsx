/*
 * Draws a pressable frame with an optional icon on either side of its content. The type chooses
 * the fill and the text colour from two tables with the same keys, and the variant chooses the
 * shape. Disabling swaps only the fill: the text keeps the colour of its type, and the icons take
 * that colour too.
 */
import type { ReactNode } from 'react'
import { type StyleProp, type TextStyle } from 'react-native'

import { styled, useTheme } from '@/theme'

import { Icon, type IconName } from './Icon'
import { Body } from './texts'
import { Touchable, type TouchableProps } from './Touchable'

/**
 * The keys make up ButtonType, so a new fill doesn't compile until TEXTS has an entry for it as
 * well. The fill "disabled" is used for a disabled button of whatever type.
 */
const FILLS = {
  default: 'bg-brand-500',
  light: 'bg-brand-400',
  dark: 'bg-brand-700',
  accent: 'bg-accent-700',
  text: 'bg-accent-900',
  secondary: 'bg-grayscale-800 border border-grayscale-600',
  disabled: 'bg-grayscale-600',
  pill: 'bg-grayscale-600 px-3 py-1',
  outline: 'border border-grayscale-700',
  dotted: 'bg-accent-900 border border-dashed border-grayscale-600',
  danger: 'bg-danger-400',
  field: 'bg-grayscale-900 border border-grayscale-600 justify-start',
}

const TEXTS: Record<ButtonType, string> = {
  default: 'text-grayscale-900',
  light: 'text-grayscale-900',
  dark: 'text-grayscale-900',
  accent: 'text-grayscale-50',
  text: 'text-brand-500',
  secondary: 'text-grayscale-200',
  disabled: 'text-grayscale-800',
  pill: 'text-grayscale-50',
  outline: 'text-grayscale-50',
  dotted: 'text-grayscale-400',
  danger: 'text-grayscale-900',
  field: 'text-grayscale-400 font-normal text-base md:text-lg text-left',
}

/**
 * A button is as wide as its parent unless another variant is asked for. For a small pill, the
 * type alone isn't enough: the variant takes away the full width and adds the larger touch area.
 */
const VARIANTS = {
  default: 'w-full rounded-md',
  pill: 'rounded-full px-3 py-1',
  fab: 'w-12 h-12 rounded-full p-0',
}

type ButtonType = keyof typeof FILLS

/** Where gray icons stand out. On any other fill they would be lost, so there they are of the text's colour. */
const HAS_GRAY_ICONS = new Set<ButtonType>(['accent', 'text', 'secondary', 'outline', 'dotted', 'field'])

const Frame = styled(Touchable, 'flex-row items-center justify-center px-4 py-3', {
  type: FILLS,
  variant: VARIANTS,
  isSpread: 'justify-between',
})

interface ButtonProps extends TouchableProps {
  type?: ButtonType | undefined
  variant?: keyof typeof VARIANTS | undefined
  /**
   * Counts only for children that are a string. Other children are drawn as they are, without the
   * text colour of the type.
   */
  textStyle?: StyleProp<TextStyle>
  leftIcon?: IconName | undefined
  rightIcon?: IconName | undefined
  children?: ReactNode
}

export const Button = ({
  type = 'default',
  variant = 'default',
  textStyle,
  leftIcon,
  rightIcon,
  disabled = false,
  children,
  ...touchable
}: ButtonProps) => {
  const { applyStyle, getColor, getSize } = useTheme()
  // An enabled "secondary" button has gray icons beside lighter text. Once disabled it has the
  // fill "disabled", on which gray would be lost, so the icons change to the text's colour.
  const iconColor = !disabled && HAS_GRAY_ICONS.has(type) ? 'text-grayscale-400' : TEXTS[type]
  const iconLook = { size: getSize('w-5'), color: getColor(iconColor) }

  // The caller's properties come last, so a hitSlop of its own replaces that of a pill. With a
  // right icon the content is spread and the text isn't centred, which puts the icon at the far
  // edge.
  return (
    <Frame
      disabled={disabled}
      hitSlop={variant === 'pill' ? applyStyle('inset-4') : undefined}
      isSpread={Boolean(rightIcon)}
      type={disabled ? 'disabled' : type}
      variant={variant}
      {...touchable}
    >
      {leftIcon && <Icon name={leftIcon} {...iconLook} style={applyStyle('mr-2')} />}
      {typeof children === 'string' ? (
        <Body
          style={[
            applyStyle(`flex-shrink min-w-0 font-medium ${rightIcon ? '' : 'text-center'} ${TEXTS[type]}`),
            textStyle,
          ]}
        >
          {children}
        </Body>
      ) : (
        children
      )}
      {rightIcon && <Icon name={rightIcon} {...iconLook} style={applyStyle('ml-2')} />}
    </Frame>
  )
}
