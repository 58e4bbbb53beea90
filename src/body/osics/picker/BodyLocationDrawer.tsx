/*
 * Asks for the place of an injury with one or two rows of buttons, and reports it when the user
 * confirms. The choices live here until then; cancelling reports nothing about them. The middle
 * choice of the first row is offered for the lumbar region only.
 */
import { useState } from 'react'
import { View } from 'react-native'

import { Button, ButtonGroup } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import type { FrontBack, LeftRight } from '../injuryValue'

interface BodyLocationDrawerProps {
  /** The region of the injury: "Knee". */
  value: string
  /**
   * Whether the second row is shown. If so, an aspect must be chosen before the place can be
   * applied.
   */
  hasFrontBack: boolean
  /**
   * Both may come back undefined: the side for the spine itself, the aspect where none was asked.
   */
  onApply: (location: { leftRight?: LeftRight | undefined; frontBack?: FrontBack | undefined }) => void
  onCancel: () => void
}

/**
 * "Spine" is a choice of its own, because an undefined side already means that nothing has been
 * chosen yet.
 */
const SIDES = [
  ['Left', 'form.osics.body-location.left'],
  ['Spine', 'form.osics.body-location.spine'],
  ['Right', 'form.osics.body-location.right'],
] as const

const ASPECTS = [
  ['Anterior', 'form.osics.body-location.anterior'],
  ['Posterior', 'form.osics.body-location.posterior'],
] as const

/** Asks on which side an injury is, and whether it's in front or behind. */
export const BodyLocationDrawer = ({ value, hasFrontBack, onApply, onCancel }: BodyLocationDrawerProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const [side, setSide] = useState<LeftRight | 'Spine'>()
  // Stays undefined without the second row, and is then passed on like that.
  const [aspect, setAspect] = useState<FrontBack>()
  // The lumbar spine itself is on neither side.
  const sides = SIDES.filter(([name]) => name !== 'Spine' || value === 'Lumbar')

  return (
    <View style={applyStyle('gap-4 p-4')}>
      <ButtonGroup
        aria-label={t('form.osics.summary.injury-side')}
        buttons={sides.map(([name, key]) => ({
          text: t(key),
          enabled: side === name,
          onPress: () => setSide(name),
        }))}
      />
      {hasFrontBack && (
        <ButtonGroup
          aria-label={t('form.osics.summary.injury-aspect')}
          buttons={ASPECTS.map(([name, key]) => ({
            text: t(key),
            enabled: aspect === name,
            onPress: () => setAspect(name),
          }))}
        />
      )}
      <Button
        disabled={!side || (hasFrontBack && !aspect)}
        onPress={() => onApply({ frontBack: aspect, leftRight: side === 'Spine' ? undefined : side })}
      >
        {t('form.osics.select')}
      </Button>
      <Button style={applyStyle('bg-accent-700')} type="text" onPress={onCancel}>
        {t('form.osics.cancel')}
      </Button>
    </View>
  )
}
