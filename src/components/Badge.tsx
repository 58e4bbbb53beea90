/*
 * Draws a rounded pill as a pressable row, with its content between two optional icons; props that
 * the pill doesn't use itself go on to the row.
 */
import type { ComponentProps, ReactNode } from 'react'

import { useTheme } from '@/theme'

import { Icon, type IconName } from './Icon'
import { PressableRow, type PressableRowProps } from './PressableRow'
import { Fine } from './texts'

interface BadgeProps extends PressableRowProps {
  leftIcon?: IconName | undefined
  rightIcon?: IconName | undefined
  hasError?: boolean | undefined
  children?: ReactNode
}

const BadgeIcon = (props: ComponentProps<typeof Icon>) => {
  const { getColor, getSize } = useTheme()
  // The given props come last, so a `color` or `size` from the caller replaces these defaults.
  return <Icon color={getColor('text-grayscale-200')} size={getSize('text-base')} {...props} />
}

/** A small pill with a text. */
export const Badge = ({ leftIcon, rightIcon, hasError = false, children, style, ...pill }: BadgeProps) => {
  const { applyStyle } = useTheme()
  // Both cases draw a border and only its colour differs, so an error doesn't change the pill's
  // size.
  const border = hasError ? 'border-danger-500' : 'border-grayscale-600'
  return (
    <PressableRow
      hitSlop={applyStyle('inset-2')}
      style={[applyStyle(`max-w-full rounded-full px-2 py-1 bg-grayscale-600 border ${border}`), style]}
      {...pill}
    >
      {leftIcon && <BadgeIcon name={leftIcon} />}
      {typeof children === 'string' ? (
        <Fine style={applyStyle('flex-shrink mx-1 text-center')}>{children}</Fine>
      ) : (
        children
      )}
      {rightIcon && <BadgeIcon name={rightIcon} />}
    </PressableRow>
  )
}
