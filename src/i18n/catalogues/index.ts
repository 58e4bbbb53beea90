import type { LanguageCode } from '../languages'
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

/** One is loaded when its language is first read. */
export const resources: Readonly<Record<LanguageCode, TranslationCatalogue>> = {
  get en() {
    return en
  },
  get de() {
    return de
  },
  get es() {
    return es
  },
  get fr() {
    return fr
  },
  get it() {
    return it
  },
  get ja() {
    return ja
  },
  get ko() {
    return ko
  },
  get nl() {
    return nl
  },
  get pt() {
    return pt
  },
  get zh_CN() {
    return zh_CN
  },
}
