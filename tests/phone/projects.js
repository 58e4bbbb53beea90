const assert = require('node:assert/strict')
const { spawnSync } = require('node:child_process')
const { copyFileSync, globSync, mkdtempSync, readdirSync, readFileSync, rmSync, symlinkSync } = require('node:fs')
const { tmpdir } = require('node:os')
const path = require('node:path')
const { after, test } = require('node:test')

/*
 * Reads the generated native projects for what would let others in or private things out, and for what the stores turn
 * away: `npm run check:native-projects`. They come from templates and packages that change with every update.
 */

/** What a build takes as it finds it. A copy has none of it, and nothing of the check is left for the next release. */
const NOT_COPIED = new Set(['.env', '.expo', '.git', 'android', 'dist', 'ios'])

function copyTree() {
  const folder = mkdtempSync(path.join(tmpdir(), 'native-projects-'))
  after(() => rmSync(folder, { recursive: true }))
  for (const entry of readdirSync('.', { withFileTypes: true })) {
    if (NOT_COPIED.has(entry.name)) continue
    const copy = entry.isFile() ? copyFileSync : symlinkSync
    copy(path.resolve(entry.name), path.join(folder, entry.name))
  }
  return folder
}

const environment = Object.entries(process.env).filter(([name]) => !/^(APP|EXPO_PUBLIC)_/.test(name))

const expo = (cwd, settings, ...args) =>
  spawnSync('expo', args, { cwd, encoding: 'utf8', env: { ...Object.fromEntries(environment), ...settings } })

/** Generates the projects of a build with these settings, and gives what reads the files that fit a pattern. */
function generate(settings) {
  const folder = copyTree()
  const { status, stderr } = expo(folder, settings, 'prebuild', '--no-install')
  assert.equal(status, 0, stderr)
  return (pattern) => {
    const files = globSync(pattern, { cwd: folder })
    assert.notEqual(files.length, 0, `There is no ${pattern}`)
    return files.map((file) => readFileSync(path.join(folder, file), 'utf8'))
  }
}

const texts = generate({
  APP_APPLE_TEAM: 'TEAM123456',
  APP_BUILD_NUMBER: '42',
  APP_GOOGLE_SERVICE_INFO: 'tests/phone/GoogleService-Info.plist',
  APP_UPDATES_CERTIFICATE: 'tests/phone/updates.pem',
  APP_UPDATES_URL: 'https://updates.example.com',
  APP_VERSION: '2.1.0',
  EXPO_PUBLIC_SIGN_IN_ORIGIN: 'https://login.example.com',
})
const read = (pattern) => texts(pattern).join('\n')
const app = read('android/app/src/main/AndroidManifest.xml')
/** Android adds what the packages' manifests say. */
const merged = app + read('node_modules/{*,@*/*}/android/src/main/AndroidManifest.xml')
const info = read('ios/*/Info.plist')

for (const permission of ['READ_EXTERNAL_STORAGE', 'SYSTEM_ALERT_WINDOW', 'RECORD_AUDIO', 'VIBRATE']) {
  test(`no package gets the permission ${permission}`, () =>
    assert.match(app, new RegExp(`"android\\.permission\\.${permission}" tools:node="remove"`)))
}

test('only the cameras of old devices may write outside the app', () =>
  assert.match(app, /WRITE_EXTERNAL_STORAGE" android:maxSdkVersion="28" tools:node="replace"/))

test('other apps open the first screen and nothing else, and lay nothing over it', () => {
  const exported = merged.match(/<[a-z-]+\s[^<>]*android:exported="true"[^<>]*>/g)
  assert.deepEqual(
    exported.map((part) => /android:name="(.*?)"/.exec(part)[1]),
    ['.MainActivity'],
  )
  assert.match(exported[0], /android:taskAffinity=""/)
})

test('a back gesture asks the screen first, which may hold unsaved work or a kiosk', () =>
  assert.match(app, /android:enableOnBackInvokedCallback="false"/))

test('what somebody types outlasts larger texts, another language and a keyboard that is connected', () => {
  const outlasted = /android:configChanges="(.*?)"/.exec(app)[1].split('|')
  for (const change of [
    'density',
    'fontScale',
    'keyboard',
    'locale',
    'navigation',
    'orientation',
    'screenSize',
    'uiMode',
  ])
    assert.ok(outlasted.includes(change), change)
})

test('nothing is sent unencrypted', () => {
  assert.doesNotMatch(merged, /usesCleartextTraffic="true"|networkSecurityConfig/)
  assert.match(info, /<key>NSAllowsArbitraryLoads<\/key>\s*<false\/>/)
  assert.doesNotMatch(info, /NSExceptionDomains|NSAllowsArbitraryLoadsIn/)
  assert.match(read('ios/*.xcodeproj/project.pbxproj'), /NSAllowsLocalNetworking -bool NO/)
})

test('updates over the air are signed, or there is no build', () => {
  assert.match(app, /CODE_SIGNING_CERTIFICATE" android:value="-----BEGIN CERTIFICATE/)
  assert.match(read('ios/*/Supporting/Expo.plist'), /EXUpdatesCodeSigningCertificate<\/key>\s*<string>-----BEGIN/)
  const { status, stderr } = expo('.', { APP_UPDATES_URL: 'https://updates.example.com' }, 'config')
  assert.notEqual(status, 0)
  assert.match(stderr, /APP_UPDATES_URL needs APP_UPDATES_CERTIFICATE/)
})

test("packages' notes are cut out of a release for Android", () => {
  assert.match(read('android/gradle.properties'), /^android\.enableMinifyInReleaseBuilds=true$/m)
  assert.match(read('android/app/proguard-rules.pro'), /-assumenosideeffects class android\.util\.Log/)
})

test('Android asks servers through what sends no entry a second time by itself', () =>
  assert.match(
    read('android/app/src/main/java/**/MainApplication.kt'),
    /setOkHttpClientFactory\(requests\.SafeRequests\(\)/,
  ))

test("a script that starts anew reads Android's passwords and PINs", () => {
  const storage = read('node_modules/react-native-keychain/android/src/main/**/DataStorePrefsStorage.kt')
  assert.match(storage, /companion object \{\s*val Context\.prefs: DataStore<Preferences> by preferencesDataStore\(/)
  assert.doesNotMatch(storage, /scope = coroutineScope/)
})

const purposesIn = (text) => text.match(/NS\w+UsageDescription/g).toSorted()

test('an iPhone says in every language what a permission is for', () => {
  for (const strings of texts('ios/*/Supporting/*.lproj/InfoPlist.strings'))
    assert.deepEqual(purposesIn(strings), purposesIn(info), strings)
})

test('the App Store is told what it refuses a build without', () => {
  // Whoever could ask for it has to say what for, also where the app never does.
  for (const purpose of ['HealthUpdate', 'PhotoLibraryAdd']) assert.match(info, new RegExp(`NS${purpose}UsageDescr`))
  assert.match(info, /<key>ITSAppUsesNonExemptEncryption<\/key>\s*<false\/>/)
  // Whoever names clinical records has to ask for them.
  assert.doesNotMatch(read('node_modules/@*/*/ios/**/*.swift'), /HKClinical|clinicalType/)
  const privacy = read('ios/*/PrivacyInfo.xcprivacy')
  assert.match(privacy, /<string>NSPrivacyCollectedDataTypeHealth</)
  const explained = read('node_modules/{*,@*/*}/ios/PrivacyInfo.xcprivacy').match(/NSPrivacyAccessedAPICategory\w+/g)
  for (const type of new Set(explained)) assert.match(privacy, new RegExp(`<string>${type}<`))
})

test('Google Play offers the app to devices without a camera, Bluetooth or GPS', () => {
  for (const feature of ['camera', 'camera.autofocus', 'bluetooth', 'location', 'location.gps'])
    assert.match(app, new RegExp(`"android\\.hardware\\.${feature}" android:required="false"`))
})

test('each upload has its own number, and the key of whoever publishes', () => {
  const gradle = read('android/app/build.gradle')
  assert.match(gradle, /versionCode 42\s+versionName "2\.1\.0"/)
  assert.match(gradle, /release \{[^}]*signingConfig System\.getenv\('APP_UPLOAD_KEYSTORE'\) \? signingConfigs\.upload/)
  assert.match(info, /VersionString<\/key>\s*<string>2\.1\.0<[\s\S]*CFBundleVersion<\/key>\s*<string>42</)
  assert.match(read('ios/*.xcodeproj/project.pbxproj'), /DEVELOPMENT_TEAM = "?TEAM123456/)
})

test('iPhones get a token of Firebase, which does nothing else there', () => {
  const delegate = read('ios/*/AppDelegate.swift')
  assert.match(delegate, /didRegister\(token\)/)
  assert.match(read('ios/*.xcodeproj/project.pbxproj'), /FirebaseMessaging in Frameworks \*\/,/)
  for (const habit of ['FirebaseAppDelegateProxyEnabled', 'FirebaseMessagingAutoInitEnabled'])
    assert.match(info, new RegExp(`<key>${habit}</key>\\s*<false/>`))
})

test('a first try on a phone needs no settings, and nothing that Apple signs only for teams that pay', () => {
  const simple = generate({})
  assert.doesNotMatch(simple('ios/*/*.entitlements')[0], /associated-domains|aps-environment/)
  assert.doesNotMatch(simple('ios/*/AppDelegate.swift')[0], /Firebase/)
})
