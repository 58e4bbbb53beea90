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

  /** Waits for a view with this text or name, or for which `wanted` answers true. */
  async see(wanted) {
    const { failures, views } = this.#phone
    const isWanted = (view) =>
      view.type === 'RCTText'
        ? textIn(view) === wanted
        : [view.props.testID, view.props.accessibilityLabel].includes(wanted)
    for (const end = performance.now() + PATIENCE; performance.now() < end; await pause(10)) {
      if (failures.length) throw failures[0]
      const view = views.shown().find(typeof wanted === 'function' ? wanted : isWanted)
      if (view) return view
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
