/*
 * Draws the button that saves the entry, with a notice above it when the connection stands in the
 * way. The notice takes all it needs from the context and `useOffline`, so it can also be used
 * without the button.
 */
import { observer } from 'mobx-react-lite'
import { Keyboard } from 'react-native'

import { Body, Button } from '@/components'
import { useTranslation } from '@/i18n'
import { useOffline } from '@/offline'
import { useTheme } from '@/theme'

import type { Saving } from '../../open/saving/Saving'
import { useFormRenderer } from './FormRendererProvider'
import { useSaveLabel } from './useSaveLabel'

/**
 * The keys are the values of `trouble` that the notice looks up. `as const` keeps the translation
 * keys literal types.
 */
const REASONS = {
  offline: 'errors.network',
  connecting: 'components.offline-status-bar.connecting',
  signedOut: 'components.offline-status-bar.signed-out',
} as const

/** Says why the entry can't be saved now. */
export const ConnectionNotice = observer(() => {
  const { saving, isPreview } = useFormRenderer()
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { trouble } = useOffline()
  // Trouble alone isn't enough: the save must lack a connection, and a preview shows no notice.
  if (!saving?.lacksConnection || isPreview || !trouble) return null
  return <Body style={applyStyle('text-center my-2')}>{t(REASONS[trouble])}</Body>
})

export const SubmitButton = observer(({ saving }: { saving: Saving }) => {
  const openForm = useFormRenderer()
  const label = useSaveLabel(saving)
  const press = () => {
    Keyboard.dismiss()
    void openForm.save()
  }
  return (
    <>
      <ConnectionNotice />
      <Button disabled={!saving.isPossible} testID="submit-button" onPress={press}>
        {label}
      </Button>
    </>
  )
})
