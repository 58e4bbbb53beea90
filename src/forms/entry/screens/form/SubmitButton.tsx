import { observer } from 'mobx-react-lite'
import { Keyboard } from 'react-native'

import { Body, Button } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import type { Saving } from '../../open/saving/Saving'
import { useFormRenderer } from './FormRendererProvider'
import { useSaveLabel } from './useSaveLabel'

export const SubmitButton = observer(({ saving }: { saving: Saving }) => {
  const openForm = useFormRenderer()
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const label = useSaveLabel(saving)
  const press = () => {
    Keyboard.dismiss()
    void openForm.save()
  }
  return (
    <>
      {saving.lacksConnection && !openForm.isPreview && (
        <Body style={applyStyle('text-center mb-2')}>{t('errors.network')}</Body>
      )}
      <Button disabled={!saving.isPossible} testID="submit-button" onPress={press}>
        {label}
      </Button>
    </>
  )
})
