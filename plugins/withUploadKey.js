const { withAppBuildGradle } = require('expo/config-plugins')

const replaced = require('./replaced')

const UPLOAD_KEY = `
        upload {
            def settings = System.getenv()
            if (settings.APP_UPLOAD_KEYSTORE) {
                storeFile rootDir.toPath().resolveSibling(settings.APP_UPLOAD_KEYSTORE).toFile()
                storePassword settings.APP_UPLOAD_KEYSTORE_PASSWORD
                keyAlias settings.APP_UPLOAD_KEY
                keyPassword settings.APP_UPLOAD_KEY_PASSWORD ?: settings.APP_UPLOAD_KEYSTORE_PASSWORD
            }
        }`

const CHOICE = "System.getenv('APP_UPLOAD_KEYSTORE') ? signingConfigs.upload : signingConfigs.debug"

/**
 * Signs a release for Google Play, which refuses the template's key. Gradle takes the key and its passwords from the
 * environment when it builds, so the generated project holds no secret.
 */
module.exports = (config) =>
  withAppBuildGradle(
    withAppBuildGradle(config, replaced(/(?<=signingConfigs \{)/, UPLOAD_KEY)),
    replaced(/(?<=release \{[^}]*signingConfig )signingConfigs\.debug/, CHOICE),
  )
