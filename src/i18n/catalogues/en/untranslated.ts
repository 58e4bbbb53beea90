/** New texts start here. A language that doesn't have one yet shows it in English. */
export const untranslated = {} as const
