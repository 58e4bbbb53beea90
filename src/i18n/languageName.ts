import { i18n } from './appI18n'

/** What the language that a profile names in English is called: in the reader's language, or in the given one. */
export const languageName = (name: string, lng = i18n.language ?? 'en') => {
  const key = `screens.profile.language.${name.toLowerCase().replaceAll(/\s+/g, '-')}`
  return i18n.exists(key) ? i18n.t(key, { lng }) : name
}
