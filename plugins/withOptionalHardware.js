const { withAndroidManifest } = require('expo/config-plugins')

const OPTIONAL = ['camera', 'camera.autofocus', 'bluetooth', 'location', 'location.gps']

/** Google Play takes a permission for a need, and would offer the app to no tablet that lacks a camera at the back. */
module.exports = (config) =>
  withAndroidManifest(config, (project) => {
    const { manifest } = project.modResults
    const features = OPTIONAL.map((name) => ({
      $: { 'android:name': `android.hardware.${name}`, 'android:required': 'false' },
    }))
    manifest['uses-feature'] = [...(manifest['uses-feature'] ?? []), ...features]
    return project
  })
