/*
 * Shows a signature as an image, or an invitation to sign. A press makes a `Signing` that carries
 * the field's `onChange`, and hands it either to the form, whose dialog outlives this field, or to
 * a dialog of this cell. The finished picture comes back through that `onChange` as the field's
 * new value. Whether a press is possible depends on what the form held at first.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { Image } from 'react-native'

import { logFailure } from '@/api'
import { Body, Icon, Touchable } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import type { Signing } from '../../../open/OpenForm'
import { asText, useFormState } from '../../../values'
import { useFormRenderer } from '../../form/FormRendererProvider'
import type { FieldInputProps } from '../contract'
import { SignatureModal } from './SignatureModal'

/** Shows the signature, and has the user give one. What has been saved stays as it was signed. */
export const SignatureField = observer((input: FieldInputProps) => {
  const { field, value, onChange, readOnly, hasError, label, coords } = input
  const { applyStyle, getColor } = useTheme()
  const { t } = useTranslation()
  const openForm = useFormRenderer()
  const form = useFormState()
  // An iPhone shows no dialog of the form over a full-screen table, only one that is opened in the table itself.
  const [signingInCell, setSigningInCell] = useState<Signing | null>(null)
  const sign = () => {
    const signing = { label, onSignatureComplete: onChange }
    // Only a cell of a table has coordinates, and only then is the dialog at the end drawn.
    if (coords) setSigningInCell(signing)
    else openForm.setSigning(signing)
  }
  const signature = asText(value)
  // The initial value may be one text, a list of rows or lists within it; wrapped and flattened,
  // 'a' gives ['a'] and [['a'], ['b']] gives ['a', 'b']. The signature is looked for in all rows,
  // not just at `coords`. In a new event nothing counts as saved, so a signature can still be
  // replaced.
  const isSaved = !openForm.viewModel?.isNewEvent && [form.initialValueOf(field.safeName)].flat(2).includes(signature)
  // An empty text may be among the initial values too; without the check for it, a field saved
  // unsigned could no longer be signed.
  const isLocked = readOnly || (signature !== '' && isSaved)
  const state = t(`form.wet-signature-field.${signature ? 'signed' : 'not-signed'}`)
  const start = t('form.wet-signature-field.start')
  return (
    <>
      <Touchable
        accessibilityLabel={[`${label}: ${state}`, signature || isLocked ? '' : start].join(' ')}
        disabled={isLocked}
        style={[
          applyStyle('h-32 items-center justify-center rounded-md border overflow-hidden'),
          applyStyle(hasError ? 'border-danger-500' : 'border-grayscale-600'),
          applyStyle(signature ? 'bg-white' : 'bg-accent-900'),
        ]}
        onPress={sign}
      >
        {signature ? (
          <Image
            resizeMode="contain"
            source={{ uri: signature }}
            style={applyStyle('absolute inset-2')}
            onError={({ nativeEvent }) => logFailure('[SIGNATURE] It could not be shown', nativeEvent.error)}
          />
        ) : (
          !isLocked && <Body style={applyStyle('text-grayscale-200')}>{start}</Body>
        )}
        {!isLocked && (
          <Icon color={getColor('text-brand-500')} name="pen" size={20} style={applyStyle('absolute top-2 right-2')} />
        )}
      </Touchable>
      {coords && <SignatureModal close={() => setSigningInCell(null)} signing={signingInCell} />}
    </>
  )
})
