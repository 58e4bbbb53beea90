import { type Field, isFilledByItself } from '@/forms/engine'
import { useTranslation } from '@/i18n'

import { useFormRenderer, useFormTranslator } from './FormRendererProvider'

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

  if (isFilledByItself(field.formItemType)) return { lockReason: t('screens.form.lock-toastie.subtitle') }
  if (viewModel?.isLocked) return { lockReason: t('screens.form.entry-is-locked') }
  if (readOnly) return { lockReason: t('screens.form.lock-toastie.title') }
  if (missingAnswer) {
    const fieldName = translate(missingAnswer.translationKeys.name)
    return { lockReason: t('screens.form.answer-first', { fieldName }), showsLockReason: true }
  }
  return {}
}
