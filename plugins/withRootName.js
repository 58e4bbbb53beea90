const { withAppDelegate, withMainActivity } = require('expo/config-plugins')

/** The generated native projects open the component "main"; ours is registered under the app's own name. */
module.exports = (config, name) => {
  const rename = (pattern, replacement) => (mod) => {
    const contents = mod.modResults.contents.replace(pattern, replacement)
    if (contents === mod.modResults.contents) throw new Error(`The root component's name was not found: ${pattern}`)
    mod.modResults.contents = contents
    return mod
  }
  return withAppDelegate(
    withMainActivity(config, rename(/(?<=getMainComponentName\(\): String = )"main"/, `"${name}"`)),
    rename(/(?<=var window: UIWindow\?\n)/, `  let reactNativeFactoryModuleName = "${name}"\n`),
  )
}
