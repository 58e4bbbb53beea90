import type { DiagnosisTexts } from './diagnoses'
import type { en } from './en'

/** A key is looked up whole: its dots separate nothing. */
export type TranslationKey = keyof typeof en | keyof DiagnosisTexts

type PlaceholdersIn<Text> = Text extends `${string}{{${infer Name}}}${infer Rest}`
  ? (Name extends `-${infer Plain}` ? Plain : Name) | PlaceholdersIn<Rest>
  : never

type PlaceholdersAt<Key> = Key extends keyof typeof en ? PlaceholdersIn<(typeof en)[Key]> : never
type CountFor<PluralKey> = PluralKey extends keyof typeof en ? 'count' : never

/** What the English text under this key has to be told: also how many, where there is another one for several. */
export type PlaceholdersOf<Key extends TranslationKey> =
  | PlaceholdersAt<Key | `${Key}_plural`>
  | CountFor<`${Key}_plural`>

export type TranslationCatalogue = Partial<Record<keyof typeof en, string>>
