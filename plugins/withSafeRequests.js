/**
 * Installs the class from `SafeRequests.java` as the factory of React Native's HTTP clients on
 * Android. The inserted line names it as `requests.SafeRequests`, so the folder that the source is
 * copied to must match that package.
 */
const { cp } = require('node:fs/promises')
const path = require('node:path')

const { withDangerousMod, withMainApplication } = require('expo/config-plugins')

const replaced = require('./replaced')

const SAFE_REQUESTS = `
    com.facebook.react.modules.network.OkHttpClientProvider.setOkHttpClientFactory(requests.SafeRequests())`

const copySource = async (mod) => {
  const folder = path.join(mod.modRequest.platformProjectRoot, 'app/src/main/java/requests')
  await cp(path.join(__dirname, 'SafeRequests.java'), path.join(folder, 'SafeRequests.java'))
  return mod
}

/** `SafeRequests.java` says why. */
module.exports = (config) =>
  withDangerousMod(withMainApplication(config, replaced(/(?<=super\.onCreate\(\))/, SAFE_REQUESTS)), [
    'android',
    copySource,
  ])
