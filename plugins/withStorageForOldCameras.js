const { withAndroidManifest } = require('expo/config-plugins')

const NAME = 'android.permission.WRITE_EXTERNAL_STORAGE'

/** Before Android 10 the camera gives its photos by way of the shared storage. Later devices are never asked for it. */
module.exports = (config) =>
  withAndroidManifest(config, (project) => {
    const { manifest } = project.modResults
    const others = (manifest['uses-permission'] ?? []).filter(({ $ }) => $['android:name'] !== NAME)
    const forOldDevices = { 'android:name': NAME, 'android:maxSdkVersion': '28', 'tools:node': 'replace' }
    manifest['uses-permission'] = [...others, { $: forOldDevices }]
    return project
  })
