import { en } from '.'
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

const translated = [body, components, devices, forms, groups, home, offline, reports, session, settings, tables]

/** How many keys each screen or component has. */
const KEYS = {
  'components.athlete-selection-fields': 2,
  'components.datepicker': 4,
  'components.dropdown': 3,
  'components.embedded-dashboard': 2,
  'components.embedded-event': 31,
  'components.embedded-report': 10,
  'components.entry-date-time': 6,
  'components.form': 29,
  'components.offline-status-bar': 2,
  'components.osiics-database': 1,
  'components.password-policy': 13,
  'components.save-options': 13,
  'components.screen-container': 2,
  'components.switch-group-sheet': 11,
  'components.table': 13,
  'components.table-tooltip': 7,
  'components.utils': 8,
  errors: 21,
  'form.body-area': 104,
  'form.database': 3,
  'form.osics': 24,
  'form.wet-signature-field': 4,
  'models.form-screen-view': 21,
  'navigation.tab': 6,
  'screens.app-preferences': 14,
  'screens.athlete-profile': 25,
  'screens.athlete-selection': 14,
  'screens.ble-input-field': 16,
  'screens.bluetooth': 40,
  'screens.change-password': 16,
  'screens.connected-app-auth-setup': 1,
  'screens.connected-app-auth-setup-permissions-screen': 10,
  'screens.connected-app-configuration-screen': 1,
  'screens.connected-apps': 8,
  'screens.create-report': 83,
  'screens.dashboard': 8,
  'screens.dashboard-list': 6,
  'screens.edit-favorite-dashboards': 9,
  'screens.edit-favorite-events': 9,
  'screens.edit-widgets': 15,
  'screens.forget': 13,
  'screens.form': 53,
  'screens.form-list': 5,
  'screens.healthkit': 27,
  'screens.home': 30,
  'screens.kiosk-mode': 25,
  'screens.last-login': 9,
  'screens.login': 35,
  'screens.mfa-backup-codes': 6,
  'screens.mfa-code': 16,
  'screens.mfa-selection': 9,
  'screens.mfa-setup-app': 17,
  'screens.mfa-setup-email': 12,
  'screens.mfa-setup-sms': 12,
  'screens.migration': 5,
  'screens.offline-pending-uploads-screen': 24,
  'screens.offline-use-screen': 20,
  'screens.password-expired': 13,
  'screens.pin': 26,
  'screens.privacy': 4,
  'screens.profile': 79,
  'screens.recent-activity': 14,
  'screens.report-list': 10,
  'screens.report-view': 41,
  'screens.security': 15,
  'screens.settings': 29,
  'screens.sso': 2,
  'screens.switch-account': 14,
  'screens.terms-list': 8,
  'screens.terms-view': 2,
}

/** How many texts take each value. */
const PLACEHOLDERS = {
  '-errorStringSummary': 2,
  '-number': 2,
  '-tableName': 1,
  appName: 1,
  athleteCount: 2,
  completed: 1,
  count: 26,
  databasesIds: 2,
  date: 3,
  daysUntilExpiry: 1,
  delay: 6,
  fieldName: 6,
  file: 1,
  fileSize: 1,
  filterStr: 1,
  formName: 9,
  formType: 1,
  groupName: 1,
  index: 3,
  maxFileCount: 1,
  maxItems: 1,
  name: 1,
  number: 3,
  people: 1,
  personCount: 2,
  platform: 1,
  providerName: 1,
  rowNumber: 1,
  sectionCount: 1,
  selectedForm: 1,
  submitText: 5,
  tableCount: 1,
  time: 3,
  total: 1,
  value: 3,
  vendor: 10,
}

const countBy = (names: string[]) =>
  Object.fromEntries(
    Map.groupBy(names, String)
      .entries()
      .map(([name, all]) => [name, all.length]),
  )

test('no text is missing, empty, or twice in the catalogue', () => {
  const keys = translated.flatMap(Object.keys)
  expect(countBy(keys.map((key) => /^errors|^[^.]+\.[^.]+/.exec(key)?.[0] ?? key))).toEqual(KEYS)
  expect(Object.keys(en)).toHaveLength(keys.length + Object.keys(untranslated).length)
  expect(Object.values(en).filter((text) => !text.trim())).toEqual([])
})

test('texts name the values that the app gives them', () => {
  const names = translated.flatMap(Object.values<string>).flatMap((text) => text.match(/(?<=\{\{).*?(?=\}\})/g) ?? [])
  expect(countBy(names)).toEqual(PLACEHOLDERS)
})
