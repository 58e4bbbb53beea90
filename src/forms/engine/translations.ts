import { FormType, inTime, ITranslationService, logFailure, type UserRecord } from '@/api'
import { i18n, parseLanguage } from '@/i18n'

/** A form can be chosen without its translated name, so nobody waits long for that. */
const LONGEST_WAIT = 10_000

let newest = Promise.resolve()

/** Adds the site's translations of its forms to the app's texts. A failure changes nothing. */
export function fetchFormSummaryTranslations(language: string | undefined) {
  newest = addTranslations(language)
  return newest
}

/** Resolves once the translations that were asked for last are there, or have failed. */
export const whenTranslated = () => inTime(newest, LONGEST_WAIT, 'the site').catch(() => {})

async function addTranslations(language: string | undefined) {
  if (!language) return
  try {
    const reply = await ITranslationService.getAll()
    const texts = Object.entries(reply?.map ?? {}).filter(([key]) => key)
    i18n.addNames(parseLanguage(language), Object.fromEntries(texts))
  } catch (error) {
    logFailure(`Failed to fetch "${language}" translations or translations file not valid:`, error)
  }
}

export async function getTranslationsForCurrentForm(
  formType: 'event' | 'profile',
  formId: number,
  user: UserRecord | null | undefined,
) {
  if (!user) throw new Error('No current user, fetching translations failed')
  const kind = formType === 'event' ? FormType.EVENT : FormType.PROFILE
  const translations = await ITranslationService.getForForm(kind, formId)
  return { uid: user.id, locale: parseLanguage(user.language), translations }
}
