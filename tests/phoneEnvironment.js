const NativeEnvironment = require('jest-expo/src/preset/nativeEnvironment.js')

/** For tests that go to other time zones: `travelTo('Asia/Tokyo')`. */
module.exports = class extends NativeEnvironment {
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
