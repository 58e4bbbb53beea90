import { CALCULATION_FIELD_TYPES, type Field, HISTORICAL_CALCULATION_FIELD_TYPES } from '@/forms/engine'
import { useTranslation } from '@/i18n'

import { useFormRenderer, useFormTranslator } from './FormRendererProvider'

const FILLED_BY_ITSELF = new Set<string | undefined>([
  ...CALCULATION_FIELD_TYPES,
  ...HISTORICAL_CALCULATION_FIELD_TYPES,
  'Related Event Summary',
])

export const isFilledByItself = ({ formItemType }: Field) => FILLED_BY_ITSELF.has(formItemType)

interface LockedField {
  field: Field
  readOnly: boolean
  /** The field whose answer gives this one its options, as long as there are none. */
  missingAnswer: Field | undefined
}

/** Why nobody can fill in a field now, if so. What nobody can see by the field itself is shown. */
export function useLockReason({ field, readOnly, missingAnswer }: LockedField) {
  const { t } = useTranslation()
  const translate = useFormTranslator()
  const { viewModel } = useFormRenderer()

  if (isFilledByItself(field)) return { lockReason: t('screens.form.lock-toastie.subtitle') }
  if (viewModel?.isLocked) return { lockReason: t('screens.form.entry-is-locked') }
  if (readOnly) return { lockReason: t('screens.form.lock-toastie.title') }
  if (missingAnswer) {
    const fieldName = translate(missingAnswer.translationKeys.name)
    return { lockReason: t('screens.form.answer-first', { fieldName }), showsLockReason: true }
  }
  return {}
}
