const { AndroidConfig, withAndroidManifest } = require('expo/config-plugins')

/** Beside those that the template names. Connecting a keyboard changes "navigation" and "touchscreen". */
const OUTLASTED =
  'colorMode|density|fontScale|fontWeightAdjustment|grammaticalGender|layoutDirection|locale|navigation|touchscreen'

/** When one of these changes, Android would make the app's screens anew, and what somebody is typing would be gone. */
module.exports = (config) =>
  withAndroidManifest(config, (mod) => {
    const activity = AndroidConfig.Manifest.getMainActivityOrThrow(mod.modResults).$
    activity['android:configChanges'] += `|${OUTLASTED}`
    return mod
  })
