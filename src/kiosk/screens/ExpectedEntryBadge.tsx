import type { ComponentProps } from 'react'
import { View } from 'react-native'

import { Badge, Fine, Icon } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

interface ExpectedEntryBadgeProps extends Omit<ComponentProps<typeof Badge>, 'children'> {
  completedCount: number
  expectedTotal: number
  /** Without it there is only room for a mark or two numbers. */
  showText?: boolean
}

/** How many of the expected entries there are: of one person, or how many of a team have made all of theirs. */
export const ExpectedEntryBadge = ({
  completedCount: completed,
  expectedTotal: total,
  showText = false,
  ...badge
}: ExpectedEntryBadgeProps) => {
  const { applyStyle, getColor, getSize } = useTheme()
  const { t } = useTranslation()
  if (completed < total) {
    return (
      <Badge {...badge}>
        {showText ? t('screens.kiosk-mode.expected-entries.completed', { completed, total }) : `${completed}/${total}`}
      </Badge>
    )
  }

  const allCompleted = t('screens.kiosk-mode.expected-entries.all-completed')
  if (!showText) {
    return (
      <View accessible aria-label={allCompleted} role="img" style={applyStyle('rounded-full bg-brand-500')}>
        <Icon color={getColor('text-grayscale-900')} name="check-circle-outline" />
      </View>
    )
  }
  return (
    <Badge {...badge} style={[applyStyle('border-brand-500 bg-brand-500'), badge.style]}>
      <Fine style={applyStyle('flex-shrink mx-1 text-center text-grayscale-900')}>{allCompleted}</Fine>
      <Icon color={getColor('text-grayscale-900')} name="check-circle" size={getSize('text-base')} />
    </Badge>
  )
}
