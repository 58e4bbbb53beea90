import { en } from './en'

/** A key is looked up whole: its dots separate nothing. */
export type TranslationKey = keyof typeof en

export type TranslationCatalogue = Partial<Record<TranslationKey, string>>

/** The catalogues of the app, by the codes of `LANGUAGES`. */
export const resources: Readonly<Record<string, TranslationCatalogue>> = { en }
