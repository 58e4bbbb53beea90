const { randomFillSync } = require('node:crypto')

const { WINDOW } = require('./Views')

/** What native code answers where the answer doesn't matter: something of which everything can be asked. */
const anything = () =>
  new Proxy(function native() {}, {
    apply: anything,
    construct: anything,
    get(target, name) {
      if (name !== 'length' && name !== 'name' && Object.hasOwn(target, name)) return target[name]
      if (name === Symbol.toPrimitive) return () => ''
      // It's neither a promise nor a list nor an animated value.
      return typeof name === 'symbol' || ['getValue', 'then'].includes(name) ? undefined : anything()
    },
  })
const native = (answers) =>
  new Proxy(answers, { get: (_, name) => (name in answers ? answers[name] : anything()[name]) })

/** Parts of other apps. */
const NOT_THERE = { EXDevLauncher: null, ExpoGo: null, KelvoraModule: null }

/** React Native's own modules, and those of packages that are written like them. */
function reactNativeModules({ animations, networking, views }) {
  const constants = (values) => native({ getConstants: () => views.copy(values) })
  const screen = { ...WINDOW, fontScale: 1, scale: 2 }
  const nativeAnimations = native({
    getValue: (_tag, answer) => answer(0),
    startAnimatingNode: (_id, _tag, _config, end) => setTimeout(() => end({ finished: true, value: 0 })),
  })
  return native({
    AppState: constants({ initialAppState: 'active' }),
    Appearance: native({ getColorScheme: () => 'dark' }),
    DeviceInfo: constants({ Dimensions: { screen, window: screen } }),
    ...NOT_THERE,
    ...animations.modules,
    I18nManager: constants({ doLeftAndRightSwapInRTL: true, isRTL: false, localeIdentifier: 'en_GB' }),
    IntentAndroid: native({ getInitialURL: async () => null }),
    LinkingManager: native({ getInitialURL: async () => null }),
    NativeAnimatedModule: nativeAnimations,
    NativeAnimatedTurboModule: nativeAnimations,
    NativeDOMCxx: native({
      getBoundingClientRect: views.frameOf,
      getParentNode: (view) => views.parentOf(view)?.instance ?? null,
      isConnected: () => true,
      measure(view, answer) {
        const [left, top, ...size] = views.frameOf(view)
        answer(left, top, ...size, left, top)
      },
      measureInWindow: (view, answer) => answer(...views.frameOf(view)),
      measureLayout: (view, _other, _fail, answer) => answer(...views.frameOf(view)),
    }),
    NativeMicrotasksCxx: { queueMicrotask: (task) => void Promise.resolve().then(task) },
    NativePerformanceCxx: native({ now: () => performance.now() }),
    NativeReactNativeFeatureFlagsCxx: new Proxy({}, { get: () => () => false }),
    Networking: networking,
    NitroModules: native({ install: () => undefined }),
    PlatformConstants: constants({
      Version: 36,
      interfaceIdiom: 'phone',
      isTesting: false,
      osVersion: '26.0',
      reactNativeVersion: { major: 0, minor: 88, patch: 1 },
    }),
    RNKeychainManager: native({
      getAllGenericPasswordServices: async () => [],
      getGenericPasswordForOptions: async () => false,
      setGenericPasswordForOptions: async () => ({}),
    }),
    SettingsManager: constants({ settings: {} }),
    StatusBarManager: constants({ DEFAULT_BACKGROUND_COLOR: 0, HEIGHT: 20 }),
  })
}

/** A file or a folder. This phone keeps none. */
class StoredItem {
  exists = false
  constructor(uri) {
    this.uri = uri
  }
  create() {}
  delete() {}
  validatePath() {}
}

class EventEmitter {
  addListener() {
    return { remove() {} }
  }
}

const placeOf = (key, { keychainService }) => `${keychainService}: ${key}`

/** `place` tells where the phone is. */
function expoModules(place) {
  const secrets = new Map()
  return native({
    ...NOT_THERE,
    ExpoApplication: native({
      applicationId: 'com.example.app',
      getAndroidId: () => 'phone',
      getIosIdForVendorAsync: async () => 'phone',
      nativeApplicationVersion: '1.0.0',
      nativeBuildVersion: '1',
    }),
    ExpoDevice: native({ deviceName: 'Phone', deviceType: 1, isRootedExperimentalAsync: async () => false }),
    ExpoFontLoader: native({ getLoadedFonts: () => [], loadAsync: async () => {} }),
    ExpoLocalAuthentication: native({ hasHardwareAsync: async () => false }),
    ExpoLocalization: {
      getCalendars: () => [{ timeZone: place.timeZone }],
      getLocales: () => [{ languageTag: 'en-GB' }],
    },
    ExpoNetwork: native({
      getNetworkStateAsync: async () => ({ isConnected: true, isInternetReachable: true, type: 'WIFI' }),
    }),
    ExpoSecureStore: native({
      getValueWithKeySync: (key, options) => secrets.get(placeOf(key, options)) ?? null,
      setValueWithKeySync: (text, key, options) => void secrets.set(placeOf(key, options), text),
    }),
    ExpoUpdates: new EventEmitter(),
    FileSystem: native({
      FileSystemDirectory: StoredItem,
      FileSystemFile: StoredItem,
      cacheDirectory: 'file:///app/cache',
      documentDirectory: 'file:///app/documents',
      info: () => ({ exists: false, isDirectory: null }),
    }),
    NotificationsServerRegistrationModule: native({ getRegistrationInfoAsync: async () => null }),
  })
}

function createStore() {
  const texts = new Map()
  return native({
    clearAll: () => texts.clear(),
    getAllKeys: () => [...texts.keys()],
    getString: (key) => texts.get(key),
    remove: (key) => texts.delete(key),
    set: (key, text) => void texts.set(key, text),
  })
}

/** Those that Nitro makes. */
function hybridObjects() {
  const stores = new Map()
  return native({
    MMKVFactory: native({
      createMMKV({ id }) {
        if (!stores.has(id)) stores.set(id, createStore())
        return stores.get(id)
      },
      existsMMKV: (id) => stores.has(id),
    }),
    Random: native({ randomFillSync: (buffer, start, size) => randomFillSync(new Uint8Array(buffer), start, size) }),
  })
}

module.exports = { EventEmitter, expoModules, hybridObjects, native, reactNativeModules }
