/** A text of the server with the key under which its translation is looked up. */
export interface TranslationKeyWithDefault {
  /** Empty for a text that keeps the server's words. */
  key: string
  default: string
}

/**
 * Letters and digits of the languages that forms are written in. The server keeps its translations under keys made by
 * the same rule, so the ranges are part of the protocol: "ø" and "×", for example, are dropped.
 */
const KEPT = /[a-zA-Z0-9À-ÖÙ-öù-ÿĀ-žḀ-ỿ]/
const SPACING = /[ \n\t\f\r]/

/** A text as a part of a translation key: "Sleep Quality" as "sleep-quality". */
export function key(text: string | null | undefined) {
  let part = ''
  for (const character of (text ?? '').toLowerCase().trim()) {
    if (KEPT.test(character)) part += character
    else if (part && SPACING.test(character)) part += '-'
  }
  return part
}

type Text = string | null | undefined

/**
 * Those of some texts, which stand side by side, that can be translated. "< 7 h" and "> 7 h" have the same key, and all
 * Japanese texts have an empty one: a translation would make them read the same, and people would choose the opposite.
 */
export function withKeysOfTheirOwn<Name extends Text>(texts: readonly Name[]): ReadonlySet<Name> {
  const different = [...new Set(texts)]
  const sharers = new Map([['', 2]])
  for (const part of different.map(key)) sharers.set(part, (sharers.get(part) ?? 0) + 1)
  return new Set(different.filter((text) => sharers.get(key(text)) === 1))
}

export const convertFormToKey = (form: Text) => `form.${key(form)}`
export const convertFormCategoryToKey = (form: Text) => `${convertFormToKey(form)}.category`
export const convertFormToInstructionsKey = (form: Text) => `${convertFormToKey(form)}.instructions`
export const convertSectionToKey = (form: Text, section: Text) => `${convertFormToKey(form)}.${key(section)}`
export const convertSectionToInstructionsKey = (form: Text, section: Text) =>
  `${convertSectionToKey(form, section)}.instructions`
export const convertFieldToKey = (form: Text, field: Text) => `${convertFormToKey(form)}.element.${key(field)}`
export const convertFieldToInstructionsKey = (form: Text, field: Text) =>
  `${convertFieldToKey(form, field)}.instructions`
export const convertOptionToKey = (form: Text, field: Text, option: Text) =>
  `${convertFormToKey(form)}.${key(field)}.${key(option)}`
/** Of a save button's label. */
export const convertFormToSaveOptionKey = (form: Text, option: string) => `${convertFormToKey(form)}.button.${option}`
