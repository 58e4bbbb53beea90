const NativeEnvironment = require('jest-expo/src/preset/nativeEnvironment.js')

const { removeMissingBuiltIns } = require('./phone/engine')

/** What runs here has what a phone's script has, and can go to other time zones: `travelTo('Asia/Tokyo')`. */
module.exports = class extends NativeEnvironment {
  constructor(...args) {
    super(...args)
    removeMissingBuiltIns(this.global)
  }

  async setup() {
    await super.setup()
    this.home = process.env.TZ
    this.global.travelTo = (timeZone) => (process.env.TZ = timeZone)
  }

  async teardown() {
    if (this.home === undefined) delete process.env.TZ
    else process.env.TZ = this.home
    await super.teardown()
  }
}
