/* oxlint-disable no-underscore-dangle -- So the packages call what they look for in each engine. */
const { createContext, runInContext } = require('node:vm')

const { Copies, MAKERS } = require('./Copies')
const { removeMissingBuiltIns } = require('./engine')

/** How react-native-worklets numbers the engine of the app's script, and the one that animates. */
const [SCRIPT, ANIMATION] = [1, 2]
/** Milliseconds between two frames. */
const FRAME = 16

/**
 * The one clock for frame times, event times and `_getAnimationTimestamp`, so that animations can
 * subtract one from another.
 */
const now = () => performance.now()

/**
 * `make` is compiled inside the context, so the arrays, maps and errors it builds have that
 * engine's own prototypes. `evaluate` returns the value of the code's last expression, on which
 * `#start` relies.
 */
const createEngine = (id, context) => ({
  evaluate: (code) => runInContext(code, context),
  global: runInContext('globalThis', context),
  id,
  make: runInContext(MAKERS, context),
})

/** The second script engine of a phone: it runs animations and what else must not wait for the app's script. */
class AnimationEngine {
  /**
   * Shared by the proxies of both engines: a reference made through one can be resolved through
   * the other, since both look it up in the same map.
   */
  #copies = new Copies()
  #script
  #animation
  /**
   * Texts of code that `#start` evaluates. Whatever is loaded after that does not reach the
   * animation's engine unless it starts again.
   */
  #unpackers = []
  #eventHandlers = new Map()
  #onFailure
  #isRunning = true

  /** `script` is the context of the app's own script. */
  constructor(script, onFailure) {
    // A job waits in the microtask queue, so it runs after the current script has returned but
    // before the next timer.
    const context = createContext({ HermesInternal: { enqueueJob: (job) => void Promise.resolve().then(job) } })
    removeMissingBuiltIns(runInContext('globalThis', context))
    this.#script = createEngine(SCRIPT, script)
    this.#animation = createEngine(ANIMATION, context)
    this.#onFailure = onFailure
  }

  /** Through these the packages find the rest. */
  modules = {
    ReanimatedModule: { installTurboModule: () => this.#install({ __reanimatedModuleProxy: this.#reanimated() }) },
    WorkletsModule: {
      installTurboModule: () => this.#install({ __workletsModuleProxy: this.#worklets(this.#script) }),
      start: () => this.#start(),
    },
  }

  /**
   * Timers already set still fire, but `#run` drops their jobs. As a frame asks for the next one
   * from within such a job, the chain of frames ends there.
   */
  end() {
    this.#isRunning = false
  }

  /** Has animations follow what happens to a view. */
  tell(tag, event, payload) {
    // Parsing with the animation engine's own JSON makes the payload out of that engine's objects.
    // Members that are undefined or functions get lost on the way.
    const { JSON: json } = this.#animation.global
    for (const { handler, name, tag: followed } of this.#eventHandlers.values()) {
      // Names must match the form that the views tell, with `on` in place of `top`: `topLayout`
      // arrives here as `onLayout`.
      if (followed !== tag || name !== event) continue
      this.#run(() => handler.valueFor(this.#animation)(now(), json.parse(JSON.stringify(payload))))
    }
  }

  #install(globals) {
    Object.assign(this.#script.global, globals)
    return true
  }

  /**
   * Looks at `#isRunning` when the job's turn comes, not when it was scheduled. A failure goes to
   * `#onFailure`; thrown out of a timer, it would end the whole Node process.
   */
  #run(job) {
    if (!this.#isRunning) return
    try {
      job()
    } catch (failure) {
      this.#onFailure(failure)
    }
  }

  /**
   * Not even a job without delay runs within its caller. Jobs keep the order in which they were
   * scheduled.
   */
  #runSoon(job) {
    setTimeout(() => this.#run(job))
  }

  /**
   * The globals have to be there before the unpackers run, as their code may look for them. This
   * proxy makes its references in the animation's engine, unlike the one installed for the script.
   */
  #start() {
    const proxy = this.#worklets(this.#animation)
    Object.assign(this.#animation.global, {
      _WORKLET: true,
      _WORKLETS_BUNDLE_MODE_ENABLED: false,
      __DEV__: false,
      __RUNTIME_KIND: ANIMATION,
      __RUNTIME_NAME: 'UI',
      __drainMicrotasks() {},
      __nativeRequestAnimationFrame: (draw) => void setTimeout(() => this.#run(() => draw(now())), FRAME),
      __workletsModuleProxy: proxy,
      _createSerializableArray: proxy.createSerializableArray,
      _createSerializableBoolean: proxy.createSerializableBoolean,
      _createSerializableHostObject: proxy.createSerializableHostObject,
      _createSerializableNull: proxy.createSerializableNull,
      _createSerializableNumber: proxy.createSerializableNumber,
      _createSerializableString: proxy.createSerializableString,
      // Makes a second reference to the same item, so what one engine sets through its reference
      // the other reads through its own.
      _createSerializableSynchronizable: (value) => this.#copies.refer(this.#animation, this.#copies.itemOf(value)),
      _createSerializableUndefined: proxy.createSerializableUndefined,
      _dispatchCommand() {},
      _getAnimationTimestamp: now,
      _maybeFlushUIUpdatesQueue() {},
      _measure: () => null,
      _obtainProp: () => undefined,
      _toString: String,
      _updateProps() {},
      global: this.#animation.global,
      performance: { now },
    })
    // Each text must evaluate to a function, which is then called once.
    for (const code of this.#unpackers) this.#animation.evaluate(code)()
    return true
  }

  /** What `engine` finds of react-native-worklets. */
  #worklets(engine) {
    const copies = this.#copies
    const [script, animation] = [this.#script, this.#animation]
    const itemOf = (reference) => copies.itemOf(reference)
    const refer = (item) => copies.refer(engine, item)
    // Hands the same value to every engine without a copy, which suits primitives.
    const plain = (value) => refer({ valueFor: () => value })
    const engineOf = (id) => (id === ANIMATION ? animation : script)
    // Runs at once and outside `#run`, so a failure reaches the caller. The worklet must return a
    // reference, a function or undefined: a bare 5 makes `itemOf` throw. The result is then copied
    // for the engine that asked.
    const runOn = (other, worklet) => itemOf(itemOf(worklet).valueFor(other)()).valueFor(engine)

    return {
      createCustomSerializable(data, type) {
        const item = itemOf(data)
        return refer({ valueFor: (other) => other.global.__customSerializableUnpacker(item.valueFor(other), type) })
      },
      createSerializableArray: (list, isRetained) => refer(copies.retained(copies.list(list), isRetained)),
      createSerializableBigInt: plain,
      createSerializableBoolean: plain,
      createSerializableError: (name, message) => refer({ valueFor: ({ make }) => make.error(name, message) }),
      createSerializableHostObject: plain,
      createSerializableLEGACY(value) {
        // Comes before the test for functions, because a worklet can be a function too and would
        // be refused there.
        if (value?.__workletHash !== undefined) return refer(copies.worklet(value))
        if (typeof value === 'function') throw new Error('[Worklets] A function made for an animation stays there.')
        // Members must be references already: `{ a: 1 }` throws, since `record` resolves each of
        // them with `itemOf`.
        return value !== null && typeof value === 'object' ? refer(copies.record(value)) : plain(value)
      },
      createSerializableMap(keys, values) {
        const lists = [copies.list(keys), copies.list(values)]
        return refer({ valueFor: (other) => other.make.map(...lists.map((list) => list.valueFor(other))) })
      },
      createSerializableNonWorkletFunction: (call, name) => refer(copies.remoteFunction(engine, call, name)),
      createSerializableNull: () => plain(null),
      createSerializableNumber: plain,
      createSerializableObject: (members, isRetained) => refer(copies.retained(copies.record(members), isRetained)),
      createSerializableRegExp: (source, flags) => refer({ valueFor: ({ make }) => make.regExp(source, flags) }),
      createSerializableSet(values) {
        const list = copies.list(values)
        return refer({ valueFor: (other) => other.make.set(list.valueFor(other)) })
      },
      createSerializableString: plain,
      createSerializableTurboModuleLike: (members) => refer(copies.record(members)),
      createSerializableUndefined: () => plain(undefined),
      createSerializableWorklet: (members, isRetained) => refer(copies.retained(copies.worklet(members), isRetained)),
      createShareable: (hostId, initial, _isSynchronous, decorateHost, decorateGuest) =>
        refer(copies.shareable(engineOf(hostId), itemOf(initial), itemOf(decorateHost), itemOf(decorateGuest))),
      createSynchronizable: (initial, isFixed) => refer(copies.synchronizable(initial, isFixed)),
      getStaticFeatureFlag: () => false,
      getUIRuntimeHolder: () => ({}),
      getUISchedulerHolder: () => ({}),
      // Both copies are made for the script, whichever engine settles the promise.
      handlePromise: (settle, value) =>
        this.#runSoon(() => itemOf(settle).valueFor(script)(itemOf(value).valueFor(script))),
      // Of six parts, those at 0 and 3 are kept. A further call replaces the earlier texts.
      loadUnpackersWithCode: (...parts) => {
        // Each is followed by its place and its source map.
        this.#unpackers = parts.filter((_, index) => index % 3 === 0)
      },
      // The copies are made at once, so the registry must already stand in the animation's global.
      registerCustomSerializable(determine, pack, unpack, typeId) {
        const worklets = Object.entries({ determine, pack, unpack })
        const entries = worklets.map(([name, worklet]) => [name, itemOf(worklet).valueFor(animation)])
        animation.global.__customSerializationRegistry.push(animation.make.object([...entries, ['typeId', typeId]]))
      },
      reportFatalErrorOnJS: (message) => this.#onFailure(new Error(message)),
      runOnRuntimeSyncWithId: (id, worklet) => runOn(engineOf(id), worklet),
      runOnUISync: (worklet) => runOn(animation, worklet),
      scheduleOnRN: (call, parts) => {
        if (!call.__remoteFunction) throw new Error('[Worklets] Locally defined function passed to scheduleOnRN')
        // `parts` has to refer to a list, as other items have no `items`. Each argument is copied
        // when the job runs.
        const values = parts === undefined ? [] : itemOf(parts).items
        this.#runSoon(() => itemOf(call).valueFor(script)(...values.map((item) => item.valueFor(script))))
      },
      scheduleOnRuntimeWithId: (id, worklet) => this.#runSoon(() => itemOf(worklet).valueFor(engineOf(id))()),
      // The two lists go together by index: worklets `[a, b]` with parts `[[1], [2, 3]]` give
      // `a(1)` and `b(2, 3)`. Each is a job of its own, so a failure in `a` does not keep `b` from
      // running.
      scheduleOnUI: (worklets, parts) => {
        const lists = itemOf(parts).items
        for (const [index, worklet] of itemOf(worklets).items.entries()) {
          this.#runSoon(() => worklet.valueFor(animation)(...lists[index].valueFor(animation)))
        }
      },
      setDynamicFeatureFlag() {},
      synchronizableGetBlocking: (reference) => itemOf(reference).get(engine),
      synchronizableGetDirty: (reference) => itemOf(reference).get(engine),
      // Both engines share one thread, so nothing can come between a lock and an unlock in the
      // same synchronous run.
      synchronizableLock() {},
      synchronizableSetBlocking: (reference, value) => itemOf(reference).set(value),
      synchronizableSetDirty: (reference, value) => itemOf(reference).set(value),
      synchronizableUnlock() {},
    }
  }

  /** What the script finds of Reanimated. Nothing is drawn, so most of it has nothing to do. */
  #reanimated() {
    let count = 0
    const own = {
      getSettledUpdates: () => [],
      getStaticFeatureFlag: () => false,
      registerEventHandler: (handler, name, tag) => {
        // Resolves the handler now, so a value that is no reference fails at registration and not
        // at the first event. Ids start at 1.
        this.#eventHandlers.set(++count, { handler: this.#copies.itemOf(handler), name, tag })
        return count
      },
      unregisterEventHandler: (id) => void this.#eventHandlers.delete(id),
    }
    // Any other name gives a function that does nothing, so the package can call whatever it
    // expects of its native side.
    return new Proxy(own, { get: (_, name) => own[name] ?? (() => {}) })
  }
}

module.exports = { AnimationEngine }
