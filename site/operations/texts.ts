import { translations } from '../data/translations.ts'
import type { OpenOperations, Operations, SignedInCall } from './call.ts'

/** The texts of the site in the person's own language. */
const translationMap = ({ person }: SignedInCall) => ({ map: translations[person.user.language ?? ''] ?? {} })

export const textOperations: Operations = {
  'translation/getAll': translationMap,
  'translation/getForForm': translationMap,
}

export const openTextOperations: OpenOperations = {
  'application/getApplicationDescriptionMobile': ({ organisation }) => organisation.description,
  'theme/get': ({ organisation }) => organisation.data.theme,
}
