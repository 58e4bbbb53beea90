const { createContext, runInContext } = require('node:vm')

const { version: nitroVersion } = require('react-native-nitro-modules/package.json')

const { AnimationEngine } = require('./AnimationEngine')
const { removeMissingBuiltIns } = require('./engine')
const {
  createStorage,
  EventEmitter,
  expoModules,
  hybridObjects,
  native,
  reactNativeModules,
  watchRefusals,
} = require('./nativeModules')
const { createNetworking } = require('./networking')
const { Views } = require('./Views')
const { addWebPages } = require('./webPages')

/** The level of a line in the log. */
const WARNING = 2
/** Twelve hours, in milliseconds. */
const FLIGHT = 12 * 60 * 60 * 1000

/** React Native's packages know the objects of native code by their having every member that they are asked for. */
const hostObject = (members) => new Proxy(members, { has: () => true })

/**
 * A phone, as far as the app's script can tell: what the system gives to the script engine before the bundle runs, and
 * nothing that only browsers have. It answers as React Native's and the packages' native code does, as far as the app
 * needs an answer; no finger slides, so gestures do nothing.
 */
class Phone {
  /** What ended the app, or kept something from being drawn. */
  failures = []
  logged = []
  /** Those of the logged lines that warn, or tell a failure. */
  warnings = []
  /** How often the app has started its script anew. Here it runs on. */
  restarts = 0
  /** The answers to the system's question on the screen, by their labels. */
  answers = new Map()
  #callable = {}
  #animations
  #place = { timeZone: 'Europe/Vienna' }

  /** With the storage of another it is the same phone, whose app has been started again. */
  constructor(platform, { send, storage = createStorage() } = {}) {
    this.storage = storage
    this.views = new Views(platform)
    this.views.onFault = (fault) => this.failures.push(fault)
    watchRefusals(this.views.onFault)
    addWebPages(this.views)
    this.views.onMount.RNCSafeAreaProvider = (view) => {
      const [x, y, width, height] = this.views.frameOf(view)
      const insets = { bottom: 0, left: 0, right: 0, top: 0 }
      this.views.send(view, 'topInsetsChange', { frame: { height, width, x, y }, insets })
    }
    // The phones' script engine has these by itself, and no more of what a browser has.
    const engine = { TextDecoder, TextEncoder, atob, btoa }
    this.context = createContext({
      ...engine,
      cancelAnimationFrame: clearTimeout,
      clearInterval,
      clearTimeout,
      nativeLoggingHook: (line, level) => {
        this.logged.push(line)
        if (level >= WARNING) this.warnings.push(line)
      },
      requestAnimationFrame: (draw) => setTimeout(() => draw(performance.now()), 16),
      setInterval,
      setTimeout,
    })
    const global = runInContext('globalThis', this.context)
    removeMissingBuiltIns(global)
    const { parse } = global.JSON
    this.views.copy = (record) => parse(JSON.stringify(record))
    this.#animations = new AnimationEngine(this.context, (failure) => this.failures.push(failure))
    this.views.onEvent = (tag, event, payload) => this.#animations.tell(tag, event, payload)
    Object.assign(global, this.#nativeGlobals(platform, send), { global })
  }

  #emit = (event, ...parts) => this.#callable.RCTDeviceEventEmitter().emit(event, ...parts)

  /** Switched off for a flight, and taken up again in another time zone. */
  flyTo(timeZone) {
    this.#emit('appStateDidChange', { app_state: 'background' })
    this.#place.timeZone = timeZone
    runInContext('Date', this.context).now = () => Date.now() + FLIGHT
    this.#emit('appStateDidChange', { app_state: 'active' })
  }

  #nativeGlobals(platform, send) {
    const networking = createNetworking({ emit: this.#emit, platform, send })
    const ask = (answers) => {
      this.answers = new Map(answers)
    }
    const { storage, views } = this
    const modules = reactNativeModules({ animations: this.#animations, ask, networking, storage, views })
    const hybrids = hybridObjects(storage)
    return {
      HermesInternal: { getRuntimeProperties: () => ({}), hasPromise: () => true },
      NitroModulesProxy: native({
        box: (value) => hostObject({ unbox: () => value }),
        createHybridObject: (name) => hybrids[name],
        isHybridObject: () => false,
        version: nitroVersion,
      }),
      RN$Bridgeless: true,
      RN$handleException: (error) => {
        this.failures.push(error)
        return true
      },
      RN$registerCallableModule: (name, load) => {
        this.#callable[name] = load
      },
      __turboModuleProxy: (name) => modules[name],
      expo: {
        EventEmitter,
        NativeModule: EventEmitter,
        SharedObject: EventEmitter,
        getViewConfig: () => ({ directEventTypes: {}, validAttributes: {} }),
        modules: expoModules(this.#place, storage),
        reloadAppAsync: async () => {
          this.restarts++
        },
      },
      nativeFabricUIManager: native(this.views.manager),
      nativeModuleProxy: modules,
    }
  }

  start(bundle) {
    bundle.runInContext(this.context)
    const root = { fabric: true, initialProps: {}, rootTag: 1 }
    if (!this.failures.length) this.#callable.AppRegistry().runApplication('QPXApp', root)
  }

  /** Its animations would go on for ever. */
  switchOff() {
    this.#animations.end()
  }

  shownTexts() {
    return [...this.views.shown()].flatMap(({ props, type }) => (type === 'RCTRawText' ? [props.text] : []))
  }
}

module.exports = { Phone }
