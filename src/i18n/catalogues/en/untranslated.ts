/**
 * New texts start here. A language that doesn't have one yet shows it in English. A wording for several stands under the
 * key with "_plural" at its end, and `t` chooses by `count`.
 */
export const untranslated = {
  'screens.auth-loading.unsaved-work.title': 'Unsaved work',
  'screens.auth-loading.unsaved-work.message':
    'Somebody else has entered data on this device, and their session ended before it was saved. If you continue, it will be lost. If you go back, they can sign in and save it.',
  'screens.auth-loading.unsaved-work.discard': 'Discard and continue',
} as const
