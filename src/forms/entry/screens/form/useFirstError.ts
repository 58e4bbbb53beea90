import { announce } from '@/components'
import type { Field } from '@/forms/engine'
import { useTranslation } from '@/i18n'

import type { SaveOutcome, Saving } from '../../open/saving/Saving'
import { useFormTranslator } from './FormRendererProvider'
import { useSaveOutcome } from './useSaveOutcome'

type Errors = Readonly<Record<string, string>>

/** Away from its field, an error has to name it. Some do by themselves. */
export const withName = (error: string, name: string) => (error.includes(name) ? error : `${name}: ${error}`)

/** After a save that has met errors, leads to the first one, and says it with the number of all. `show` gives its field. */
export function useFirstError(saving: Saving | null, show: (errors: Errors) => Field | undefined) {
  const { t } = useTranslation()
  const translate = useFormTranslator()
  const lead = (outcome: SaveOutcome) => {
    if (outcome.name !== 'invalid') return
    const { errors } = outcome
    const field = show(errors)
    if (!field) return
    const error = withName(errors[field.safeName] ?? '', translate(field.translationKeys.name))
    announce(t('screens.form.first-error', { count: Object.keys(errors).length, error }))
  }
  // A save can have met the errors in a form that has changed, before that was on the screen.
  useSaveOutcome(saving, lead, true)
}
