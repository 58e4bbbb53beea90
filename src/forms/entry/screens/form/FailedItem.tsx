import { View } from 'react-native'

import { Button, Dialog } from '@/components'
import type { Field } from '@/forms/engine'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { useFormTranslator } from './FormRendererProvider'

interface FailedItemProps {
  /** One, or the columns of a table. */
  fields: readonly Field[]
  tryAgain: () => void
}

/** In the place of a field or table that can't be drawn. */
export const FailedItem = ({ fields, tryAgain }: FailedItemProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const translate = useFormTranslator()
  const name = fields.map(({ translationKeys }) => translate(translationKeys.name)).join(', ')
  return (
    <View style={applyStyle('py-2 gap-2')}>
      <Dialog role="alert">{t('errors.field-not-shown', { name })}</Dialog>
      <Button type="secondary" onPress={tryAgain}>
        {t('errors.try-again')}
      </Button>
    </View>
  )
}
