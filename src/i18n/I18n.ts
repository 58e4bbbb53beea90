import { observeFields } from '@/state'

import { resources, type TranslationKey } from './catalogues'
import { createTranslate, findText, type TextsByLanguage, type Translate } from './translate'

/** Texts in one current language. The app has one instance; every open form has its own, in its user's language. */
export class I18n {
  language: string | undefined
  texts: TextsByLanguage
  /** Another function after each change of what it would answer, so that screens that hold it draw again. */
  t: Translate
  /** The language in which the site's names of its forms are here. */
  namesLanguage: string | undefined
  private readonly first: { readonly language: string | undefined; readonly texts: TextsByLanguage }

  constructor(language: string | undefined, texts: TextsByLanguage) {
    this.language = language
    this.texts = texts
    this.t = createTranslate(texts, language)
    this.first = { language, texts }
    observeFields(this, { except: ['exists', 'first'] })
  }

  exists(key: string): key is TranslationKey {
    return findText(this.texts, this.language, key) !== undefined
  }

  changeLanguage(language: string) {
    this.language = language
    this.t = createTranslate(this.texts, language)
  }

  /** Back to the language and the texts that it began with: the others are those of somebody's site. */
  startAnew() {
    this.language = this.first.language
    this.texts = this.first.texts
    this.namesLanguage = undefined
    this.t = createTranslate(this.texts, this.language)
  }

  /** As `addResources`, for all names of a site's forms. */
  addNames(language: string, names: Readonly<Record<string, unknown>>) {
    this.addResources(language, names)
    this.namesLanguage = language
  }

  /** Adds texts of the server, and nothing that is none. One with the key of an existing text takes its place. */
  addResources(language: string, texts: Readonly<Record<string, unknown>>) {
    const added: Record<string, string> = {}
    for (const [key, text] of Object.entries(texts)) {
      if (typeof text === 'string') added[key] = text
    }
    const value = { ...this.texts[language], ...added }
    // The other languages are handed on unread: reading one loads its catalogue.
    this.texts = Object.create(null, {
      ...Object.getOwnPropertyDescriptors(this.texts),
      [language]: { value, enumerable: true },
    })
    this.t = createTranslate(this.texts, this.language)
  }
}

/** Starts from the app's own catalogues, or from the texts that another instance holds by now. */
export const createI18n = (language: string | undefined, texts: TextsByLanguage = resources) =>
  new I18n(language, texts)
