import { announce } from '@/components'

import { useTranslation } from '@/i18n'

import type { ShownSections } from '../../items'
import type { Saving } from '../../open/saving/Saving'
import { useFormTranslator } from './FormRendererProvider'
import { useSaveOutcome } from './useSaveOutcome'

interface FirstErrorOptions {
  saving: Saving
  sections: ShownSections
  scrollToRow: (index: number) => void
}

/** After a save that has met errors, leads to the first one, and says it with the number of all. */
export function useFirstError({ saving, sections, scrollToRow }: FirstErrorOptions) {
  const { t } = useTranslation()
  const translate = useFormTranslator()
  useSaveOutcome(saving, (outcome) => {
    if (outcome.name !== 'invalid') return
    const { errors } = outcome
    const index = sections.indexOfError(errors)
    const row = sections.rows[index]
    if (row?.kind !== 'item') return
    scrollToRow(index)
    const field = row.fields.find(({ safeName }) => safeName in errors)!
    const message = errors[field.safeName] ?? ''
    // Some messages name the field themselves.
    const error = message.includes(field.name) ? message : `${translate(field.translationKeys.name)}: ${message}`
    announce(t('screens.form.first-error', { count: Object.keys(errors).length, error }))
  })
}
