const { readFileSync, writeFileSync } = require('node:fs')
const path = require('node:path')

/*
 * Changes to the sources of packages, made after each install. It fails where a package has become another one:
 * look then whether that still needs the change.
 */
const CHANGES = [
  {
    // When the app starts its script anew, a new module opens the passwords and PINs, which the former one may still hold:
    // it would be refused until the app is ended. So they are opened once, for as long as the app runs.
    file: 'react-native-keychain/android/src/main/java/com/oblador/keychain/DataStorePrefsStorage.kt',
    before: `  private val Context.prefs: DataStore<Preferences> by preferencesDataStore(
    name = KEYCHAIN_DATA,
    produceMigrations = ::sharedPreferencesMigration,
    scope = coroutineScope,
  )
`,
    after: `  private companion object {
    val Context.prefs: DataStore<Preferences> by preferencesDataStore(
      name = KEYCHAIN_DATA,
      produceMigrations = { context -> listOf(SharedPreferencesMigration(context, KEYCHAIN_DATA)) },
    )
  }
`,
  },
  // The App Store turns away whoever names clinical records and never asks for them.
  {
    file: '@react-native-healthkit/core/ios/TypeIdentifiers.swift',
    before: 'public let clinicalTypeIdentifierPrefix = "HKClinicalTypeIdentifier"\n',
    after: '',
  },
  {
    file: '@react-native-healthkit/core/ios/TypeIdentifiers.swift',
    before: `  if identifier.hasPrefix(clinicalTypeIdentifierPrefix) {
    return HKObjectType.clinicalType(forIdentifier: HKClinicalTypeIdentifier(rawValue: identifier))
  }

`,
    after: '',
  },
  // What has closed gives the focus back. Whoever has scrolled on by then would be taken back, too, and press something else.
  {
    file: 'react-native-web/dist/exports/Modal/ModalFocusTrap.js',
    before: 'UIManager.focus(lastFocusedElementOutsideTrap);',
    after: 'lastFocusedElementOutsideTrap.focus({ preventScroll: true });',
  },
  // A window without a control gets the focus itself: not the frame around it, which has neither a role nor a name.
  {
    file: 'react-native-web/dist/exports/Modal/ModalFocusTrap.js',
    before: 'UIManager.focus(trapElementRef.current);',
    after: 'UIManager.focus(trapElementRef.current.firstElementChild);',
  },
]

for (const { file, before, after } of CHANGES) {
  const place = path.join(__dirname, '../node_modules', file)
  const text = readFileSync(place, 'utf8')
  if (text.includes(before)) writeFileSync(place, text.replace(before, after))
  else if (!text.includes(after)) throw new Error(`The package has changed: ${file}`)
}
