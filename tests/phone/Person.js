const { setTimeout: pause } = require('node:timers/promises')

/** Milliseconds until what should show is missing. */
const PATIENCE = 60_000

const textIn = ({ children, props, type }) => (type === 'RCTRawText' ? props.text : children.map(textIn).join(''))

/** Somebody with a phone in the hand: reads what it shows, and presses and types what can be seen. */
class Person {
  #phone

  constructor(phone) {
    this.#phone = phone
  }

  /** Waits for a view with this text or name. */
  see(wanted) {
    const isWanted = (view) =>
      view.type === 'RCTText'
        ? textIn(view) === wanted
        : [view.props.testID, view.props.accessibilityLabel].includes(wanted)
    return this.waitFor(wanted, () => this.#phone.views.shown().find(isWanted))
  }

  /** Waits until `find` gives something. */
  async waitFor(wanted, find) {
    for (const end = performance.now() + PATIENCE; performance.now() < end; await pause(10)) {
      if (this.#phone.failures.length) throw this.#phone.failures[0]
      const found = find()
      if (found) return found
    }
    throw new Error(`No ${wanted} among ${JSON.stringify(this.#phone.shownTexts())}`)
  }

  async press(wanted) {
    this.#phone.views.press(await this.see(wanted))
  }

  async type(wanted, text) {
    this.#phone.views.type(await this.see(wanted), text)
  }
}

module.exports = { Person }
