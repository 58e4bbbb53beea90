/**
 * New texts start here. A language that doesn't have one yet shows it in English. A wording for several stands under the
 * key with "_plural" at its end, and `t` chooses by `count`.
 */
export const untranslated = {} as const
