import type { FormSummary as ServerSummary } from '@/api'

/** A form of the lists, with its texts in the user's language. */
export interface FormSummary extends ServerSummary {
  displayName: string
  /** For a list of favourites: there may be several entries behind it. */
  favoriteName: string
  translatedCategory: string
}

export interface FormCategoryGroup {
  /** Forms without a category share a group without a name. */
  name: string | undefined
  forms: readonly FormSummary[]
}
