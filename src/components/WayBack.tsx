import { useEffect, useState } from 'react'
import { View } from 'react-native'

import { PATIENCE } from '@/api'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { Button } from './Button'
import { Dialog } from './texts'

interface WayBackProps {
  /** Leads to where the person was, with all that they typed. */
  onPress: () => void
  /** In place of "Go back". */
  label?: string | undefined
}

/**
 * Belongs to every spinner that covers the screen while somebody else is asked. It shows nothing until the wait has
 * become long.
 */
export const WayBack = (props: WayBackProps) => {
  const [isLate, setLate] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), PATIENCE)
    return () => clearTimeout(timer)
  }, [])
  return isLate && <LateWayBack {...props} />
}

const LateWayBack = ({ onPress, label }: WayBackProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  return (
    <View style={applyStyle('items-center gap-4 mt-4 px-4')}>
      <Dialog role="alert" style={applyStyle('text-center')}>
        {t('errors.slow')}
      </Dialog>
      <Button type="secondary" onPress={onPress}>
        {label ?? t('errors.go-back')}
      </Button>
    </View>
  )
}
