const { withMainActivity } = require('expo/config-plugins')

const replaced = require('./replaced')

const FORGET_OLD = `
    val isReopened = (intent.flags and Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0
    if (isReopened || savedInstanceState != null) intent.data = null`

const KEEP_NEW = `
  override fun onNewIntent(intent: Intent) {
    setIntent(intent)
    if (intent.data != null) expo.modules.webbrowser.BrowserProxyActivity.instance.get()?.finishAndRemoveTask()
    super.onNewIntent(intent)
  }
`

/**
 * The link that the app finds at its start is the one that has just been opened. Android gives an app that comes back
 * from the list of recent ones its first link again, and React Native loses a link that arrives while it starts.
 *
 * A provider's page that has led back into the app closes then. It stands in a task of its own, and would stay among the
 * recent apps with the name of whoever has signed in.
 */
module.exports = (config) =>
  withMainActivity(
    withMainActivity(
      withMainActivity(config, replaced(/(?<=super\.onCreate\(null\))/, FORGET_OLD)),
      replaced(/(?<=class MainActivity : ReactActivity\(\) \{)/, KEEP_NEW),
    ),
    replaced(/(?=import android\.os\.Build\n)/, 'import android.content.Intent\n'),
  )
