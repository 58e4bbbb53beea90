/*
 * Merges the English texts into one flat object, whose type also gives the translation keys other
 * than those of diagnoses. Where two parts hold the same key, the later spread wins.
 */
import { body } from './body'
import { components } from './components'
import { devices } from './devices'
import { forms } from './forms'
import { groups } from './groups'
import { home } from './home'
import { offline } from './offline'
import { reports } from './reports'
import { session } from './session'
import { settings } from './settings'
import { tables } from './tables'
import { untranslated } from './untranslated'

const texts = {
  // Else a browser takes 100 ms to put so many together.
  __proto__: null,
  ...body,
  ...components,
  ...devices,
  ...forms,
  ...groups,
  ...home,
  ...offline,
  ...reports,
  ...session,
  ...settings,
  ...tables,
  ...untranslated,
}

/**
 * `__proto__: null` sets the prototype and makes no key, so the type leaves it out.
 */
export const en: Omit<typeof texts, '__proto__'> = texts
