const { getDefaultConfig } = require('expo/metro-config')

const config = getDefaultConfig(__dirname)

// The bundler writes the settings of the environment into the code, so each set of settings has a cache of its own.
const settings = Object.keys(process.env).filter((name) => name.startsWith('EXPO_PUBLIC_'))
config.cacheVersion = settings
  .toSorted()
  .map((name) => `${name}=${process.env[name]}`)
  .join()

// A file is loaded when something of it is first used, not with the file that imports it: a start loads what it needs.
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: true, inlineRequires: true },
})

module.exports = config
