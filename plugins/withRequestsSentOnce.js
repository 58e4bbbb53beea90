/**
 * Makes Android's network requests go through the class in `SendOnce.java`. One step copies the
 * source into the generated project, the other registers it as React Native's client factory when
 * the application is created.
 */
const { cp } = require('node:fs/promises')
const path = require('node:path')

const { withDangerousMod, withMainApplication } = require('expo/config-plugins')

const replaced = require('./replaced')

const SEND_ONCE = `
    com.facebook.react.modules.network.OkHttpClientProvider.setOkHttpClientFactory(requests.SendOnce())`

const copySource = async (mod) => {
  const folder = path.join(mod.modRequest.platformProjectRoot, 'app/src/main/java/requests')
  await cp(path.join(__dirname, 'SendOnce.java'), path.join(folder, 'SendOnce.java'))
  return mod
}

/** `SendOnce.java` says why. */
module.exports = (config) =>
  withDangerousMod(withMainApplication(config, replaced(/(?<=super\.onCreate\(\))/, SEND_ONCE)), [
    'android',
    copySource,
  ])
