import { de } from './de'
import { en } from './en'
import { es } from './es'
import { fr } from './fr'
import { it } from './it'
import { ja } from './ja'
import type { TranslationCatalogue } from './keys'
import { ko } from './ko'
import { nl } from './nl'
import { pt } from './pt'
import { zh_CN } from './zh_CN'

export type * from './keys'

/** The catalogues of the app, by the codes of `LANGUAGES`. */
export const resources: Readonly<Record<string, TranslationCatalogue>> = { en, de, es, fr, it, ja, ko, nl, pt, zh_CN }
