import type { I18n } from '@/i18n'

import type { TranslationKeyWithDefault } from './translationKeys'

/** Translates texts that the server has sent; what nobody has translated stays as it is. */
export const createTranslatorFunction =
  (instance: I18n | null | undefined) =>
  ({ key, default: text }: TranslationKeyWithDefault) =>
    instance?.exists(key) ? instance.t(key) : text
