const { AndroidConfig, withAndroidManifest } = require('expo/config-plugins')

/** On older versions of Android another app may else lay its own screen over this one, under this one's name. */
module.exports = (config) =>
  withAndroidManifest(config, (mod) => {
    AndroidConfig.Manifest.getMainActivityOrThrow(mod.modResults).$['android:taskAffinity'] = ''
    return mod
  })
