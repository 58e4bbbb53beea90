const assert = require('node:assert/strict')
const { spawnSync } = require('node:child_process')
const { globSync, readFileSync } = require('node:fs')
const { test } = require('node:test')

/*
 * Reads the generated native projects for what would let others in or private things out: `npm run
 * check:native-projects`. They come from templates and packages that change with every update.
 */
const read = (pattern) => {
  const files = globSync(pattern)
  assert.notEqual(files.length, 0, `There is no ${pattern}`)
  return files.map((file) => readFileSync(file, 'utf8')).join('\n')
}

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

test('nothing is sent unencrypted', () => {
  assert.doesNotMatch(merged, /usesCleartextTraffic="true"|networkSecurityConfig/)
  assert.match(info, /<key>NSAllowsArbitraryLoads<\/key>\s*<false\/>/)
  assert.doesNotMatch(info, /NSExceptionDomains|NSAllowsArbitraryLoadsIn/)
  assert.match(read('ios/*.xcodeproj/project.pbxproj'), /NSAllowsLocalNetworking -bool NO/)
})

test('updates over the air are signed, or there is no build', () => {
  assert.match(app, /CODE_SIGNING_CERTIFICATE" android:value="-----BEGIN CERTIFICATE/)
  assert.match(read('ios/*/Supporting/Expo.plist'), /EXUpdatesCodeSigningCertificate<\/key>\s*<string>-----BEGIN/)
  const env = { ...process.env, APP_UPDATES_CERTIFICATE: '', APP_UPDATES_URL: 'https://updates.example.com' }
  const { status, stderr } = spawnSync('expo', ['config'], { encoding: 'utf8', env })
  assert.notEqual(status, 0)
  assert.match(stderr, /APP_UPDATES_URL needs APP_UPDATES_CERTIFICATE/)
})

test("packages' notes are cut out of a release for Android", () => {
  assert.match(read('android/gradle.properties'), /^android\.enableMinifyInReleaseBuilds=true$/m)
  assert.match(read('android/app/proguard-rules.pro'), /-assumenosideeffects class android\.util\.Log/)
})

test('Android sends no entry a second time by itself', () => {
  assert.match(read('android/app/src/main/java/**/MainApplication.kt'), /setOkHttpClientFactory\(requests\.SendOnce\(/)
  assert.match(read('android/app/src/main/java/requests/SendOnce.java'), /boolean isOneShot\(\) \{\s*return true;/)
})

const purposesIn = (text) => text.match(/NS\w+UsageDescription/g).toSorted()

test('an iPhone says in every language what a permission is for', () => {
  const files = globSync('ios/*/Supporting/*.lproj/InfoPlist.strings')
  assert.notEqual(files.length, 0)
  for (const file of files) assert.deepEqual(purposesIn(readFileSync(file, 'utf8')), purposesIn(info), file)
})
