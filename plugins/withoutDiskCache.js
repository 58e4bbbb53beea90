const { withAppDelegate } = require('expo/config-plugins')

const replaced = require('./replaced')

const KEEP_IN_MEMORY = `
    URLCache.shared = URLCache(memoryCapacity: 16 * 1024 * 1024, diskCapacity: 0)`

/** iOS writes replies to a disk cache, entries and all, unless told otherwise. Every session takes the shared one. */
module.exports = (config) =>
  withAppDelegate(
    config,
    replaced(/(?<=didFinishLaunchingWithOptions launchOptions: .*\n {2}\) -> Bool \{)/, KEEP_IN_MEMORY),
  )
