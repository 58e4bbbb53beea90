const { withMainActivity } = require('expo/config-plugins')

const replaced = require('./replaced')

const HIDE = `
    if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.TIRAMISU) setRecentsScreenshotEnabled(false)
    else window.addFlags(android.view.WindowManager.LayoutParams.FLAG_SECURE)`

/**
 * Keeps what the app shows out of Android's list of recent apps. No screen can: nothing is drawn once the app is left.
 * Before Android 13 only a secure window stays out of it, and that forbids screenshots as well.
 */
module.exports = (config) => withMainActivity(config, replaced(/(?<=super\.onCreate\(null\))/, HIDE))
