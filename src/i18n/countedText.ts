import type { TranslationKey } from './catalogues'
import type { Translate } from './translate'

type BaseOf<Key> = Key extends `${infer Base}_zero` ? Base : never

/** For the few texts that have a wording of their own for none and for one: `t` alone chooses only among two. */
export const countedText = (t: Translate, key: BaseOf<TranslationKey>, count: number) => {
  if (count === 0) return t(`${key}_zero`, { count })
  return t(count === 1 ? `${key}_one` : key, { count })
}
