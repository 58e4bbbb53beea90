const { withAppDelegate, withMainActivity } = require('expo/config-plugins')

const replace = (pattern, replacement) => (mod) => {
  const contents = mod.modResults.contents.replace(pattern, replacement)
  if (contents === mod.modResults.contents) throw new Error(`The root component's name was not found: ${pattern}`)
  mod.modResults.contents = contents
  return mod
}

/** The generated native projects open the component "main"; ours is registered under the app's own name. */
module.exports = (config, name) =>
  withAppDelegate(
    withMainActivity(config, replace(/(?<=getMainComponentName\(\): String = )"main"/, `"${name}"`)),
    replace(/(?<=var window: UIWindow\?\n)/, `  let reactNativeFactoryModuleName = "${name}"\n`),
  )
