const assert = require('node:assert/strict')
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

  #find(wanted) {
    const isWanted = (view) =>
      view.type === 'RCTText'
        ? textIn(view) === wanted
        : [view.props.testID, view.props.accessibilityLabel].includes(wanted)
    return this.#phone.views.shown().find(isWanted)
  }

  /** Waits for a view with this text or name. */
  see(wanted) {
    return this.waitFor(wanted, () => this.#find(wanted))
  }

  /** Waits until `find` gives something. */
  async waitFor(wanted, find) {
    // On a busy machine the last look can come long after the time.
    for (let isOver = false, end = performance.now() + PATIENCE; !isOver; await pause(10)) {
      isOver = performance.now() > end
      if (this.#phone.failures.length) throw this.#phone.failures[0]
      const found = find()
      if (found) return found
    }
    throw new Error(`No ${wanted} among ${JSON.stringify(this.#phone.shownTexts())}`)
  }

  #findInReach(wanted) {
    const view = this.#find(wanted)
    return view && !this.#phone.views.coverOf(view) && view
  }

  async press(wanted) {
    this.#phone.views.press(await this.waitFor(`${wanted} in reach`, () => this.#findInReach(wanted)))
  }

  /** As people do who mean once: the second tap must not reach what lies there by then. */
  async pressTwice(wanted, behind) {
    await this.press(wanted)
    await this.see(behind)
    assert.ok(!this.#findInReach(behind), `A second tap on ${wanted} presses ${behind}`)
  }

  /** Presses until it has gone, since a sheet that still slides in takes no press. */
  async pressAway(wanted) {
    await this.see(wanted)
    await this.waitFor(`end of ${wanted}`, () => {
      const view = this.#findInReach(wanted)
      if (view) this.#phone.views.press(view)
      return !this.#find(wanted)
    })
  }

  /** Answers a question of the system. */
  async answer(label) {
    const answer = await this.waitFor(`answer ${label}`, () => this.#phone.answers.get(label))
    this.#phone.answers.clear()
    answer()
  }

  async type(wanted, text) {
    this.#phone.views.type(await this.see(wanted), text)
  }
}

module.exports = { Person }
