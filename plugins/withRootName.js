const { withAppDelegate, withMainActivity } = require('expo/config-plugins')

const replaced = require('./replaced')

/** The generated native projects open the component "main"; ours is registered under the app's own name. */
module.exports = (config, name) =>
  withAppDelegate(
    withMainActivity(config, replaced(/(?<=getMainComponentName\(\): String = )"main"/, `"${name}"`)),
    replaced(/(?<=var window: UIWindow\?\n)/, `  let reactNativeFactoryModuleName = "${name}"\n`),
  )
