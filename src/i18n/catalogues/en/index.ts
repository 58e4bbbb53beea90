import { body } from './body'
import { components } from './components'
import { devices } from './devices'
import { diagnosisTexts } from './diagnoses'
import { forms } from './forms'
import { groups } from './groups'
import { home } from './home'
import { offline } from './offline'
import { reports } from './reports'
import { session } from './session'
import { settings } from './settings'
import { tables } from './tables'
import { untranslated } from './untranslated'

export const en = {
  ...body,
  ...components,
  ...devices,
  ...diagnosisTexts,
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
