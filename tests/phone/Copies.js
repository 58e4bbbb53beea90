/* oxlint-disable no-underscore-dangle -- So the package calls what it puts into each engine. */

/** Makes things that belong to an engine, so that its script knows them for what they are. */
const MAKERS = `({
  array: (items) => [...items],
  error: (name, message) => Object.assign(new Error(message), { name }),
  map: (keys, values) => new Map(keys.map((key, index) => [key, values[index]])),
  object: (entries) => Object.fromEntries(entries),
  regExp: (source, flags) => new RegExp(source, flags),
  set: (items) => new Set(items),
})`

/**
 * What goes from one script engine to another. A script holds references; behind each is an item, whose `valueFor` gives an
 * engine its own copy. Functions arrive as text. Whatever can't be copied is missing there, as on a phone.
 */
class Copies {
  #items = new WeakMap()

  refer({ make }, item) {
    const reference = make.object([['__serializableRef', true]])
    this.#items.set(reference, item)
    return reference
  }

  itemOf(reference) {
    const item = this.#items.get(reference)
    if (item) return item
    // Functions of native code are the same everywhere.
    if (reference === undefined || typeof reference === 'function') return { valueFor: () => reference }
    throw new Error('[Worklets] Value must be a Serializable.')
  }

  /** The same copy each time, which keeps what the engine does to it. */
  retained(item, isRetained) {
    const values = new Map()
    const valueFor = (engine) => {
      if (!values.has(engine)) values.set(engine, item.valueFor(engine))
      return values.get(engine)
    }
    return isRetained ? { valueFor } : item
  }

  list(references) {
    const items = Array.from(references, (reference) => this.itemOf(reference))
    return { items, valueFor: (engine) => engine.make.array(items.map((item) => item.valueFor(engine))) }
  }

  record(members) {
    const entries = Object.entries(members).map(([name, member]) => [name, this.itemOf(member)])
    return { valueFor: (engine) => engine.make.object(entries.map(([name, item]) => [name, item.valueFor(engine)])) }
  }

  worklet(members) {
    const record = this.record(members)
    return { valueFor: (engine) => engine.global.__valueUnpacker(record.valueFor(engine), 'Worklet') }
  }

  /** Other engines can only have it called at home. */
  remoteFunction(home, call, name) {
    const item = {
      valueFor: (engine) => {
        if (engine === home) return call
        const holder = engine.global.__remoteFunctionUnpacker(name)
        this.#items.set(holder, item)
        return holder
      },
    }
    return item
  }

  /** Lives in the engine of its host; others ask there. */
  shareable(host, initial, decorateHost, decorateGuest) {
    let hosted
    const item = {
      valueFor: (engine) => {
        if (engine !== host) {
          const reference = this.refer(engine, item)
          return engine.global.__shareableGuestUnpacker(host.id, reference, decorateGuest.valueFor(engine))
        }
        hosted ??= { value: host.global.__shareableHostUnpacker(initial.valueFor(host), decorateHost.valueFor(host)) }
        return hosted.value
      },
    }
    return item
  }

  /** Both engines read and write it. A fixed one holds a plain value. */
  synchronizable(initial, isFixed) {
    let current
    const item = {
      get: (engine) => (isFixed ? current : current.valueFor(engine)),
      set: (value) => {
        current = isFixed ? value : this.itemOf(value)
      },
      valueFor: (engine) => engine.global.__synchronizableUnpacker(this.refer(engine, item), isFixed),
    }
    item.set(initial)
    return item
  }
}

module.exports = { Copies, MAKERS }
