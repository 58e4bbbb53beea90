const { createCipheriv, createDecipheriv, pbkdf2Sync, randomFillSync } = require('node:crypto')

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

let hearRefusal = () => {}

/** Tells of what native code refuses, until the next listener comes. The app may catch it, and it's a fault all the same. */
const watchRefusals = (listener) => {
  hearRefusal = listener
}

function refuse(text) {
  const refusal = new TypeError(text)
  hearRefusal(refusal)
  throw refusal
}

const typeOf = (value) => (value === null ? 'null' : typeof value)

/** Native code takes as many values as it declares, of just these types. Others end the call, or the app. */
const taking =
  (types, answer) =>
  (...given) => {
    const isTaken = types.every((type, index) => type.split('|').includes(typeOf(given[index])))
    if (!isTaken || given.length > types.length)
      refuse(`Native code takes (${types.join(', ')}), and got (${given.map(typeOf).join(', ')})`)
    return answer(...given)
  }

/** Parts of other apps. */
const NOT_THERE = { EXDevLauncher: null, ExpoGo: null, KelvoraModule: null }

/** What outlasts the app's script: entries of the keychain, texts of the secure store, and files of key and value. */
const createStorage = () => ({ files: new Map(), keychain: new Map(), secrets: new Map() })

const ofService = (answer) => async (options) => taking(['string'], answer)(options.service)

function openKeychain({ keychain: entries }) {
  return native({
    getAllGenericPasswordServices: async () => [...entries.keys()],
    getGenericPasswordForOptions: ofService((service) => entries.get(service) ?? false),
    resetGenericPasswordForOptions: ofService((service) => entries.delete(service)),
    async setGenericPasswordForOptions({ service }, ...texts) {
      taking(['string', 'string', 'string'], (_, username, password) => {
        if (!username || !password) refuse('you passed empty or null username/password')
        entries.set(service, { password, service, username })
      })(service, ...texts)
      return { service }
    },
  })
}

const ANDROID_BUTTONS = { buttonNegative: -2, buttonNeutral: -3, buttonPositive: -1 }

/** React Native's own modules, and those of packages that are written like them. */
function reactNativeModules({ animations, ask, networking, storage, views }) {
  const constants = (values) => native({ getConstants: () => views.copy(values) })
  const screen = { ...WINDOW, fontScale: 1, scale: 2 }
  const nativeAnimations = native({
    getValue: (_tag, answer) => answer(0),
    startAnimatingNode: (_id, _tag, _config, end) => setTimeout(() => end({ finished: true, value: 0 })),
  })
  return native({
    AlertManager: {
      alertWithArgs: ({ buttons }, answer) =>
        ask(buttons.flatMap(Object.entries).map(([id, label]) => [label, () => answer(id, '')])),
    },
    AppState: constants({ initialAppState: 'active' }),
    Appearance: native({ getColorScheme: () => 'dark' }),
    DialogManagerAndroid: {
      getConstants: () => ({ buttonClicked: 'buttonClicked', ...ANDROID_BUTTONS }),
      showAlert: (texts, _fail, answer) =>
        ask(Object.entries(ANDROID_BUTTONS).map(([name, id]) => [texts[name], () => answer('buttonClicked', id)])),
    },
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
    RNKeychainManager: openKeychain(storage),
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
function expoModules(place, { secrets }) {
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
      getValueWithKeySync: taking(['string', 'object'], (key, options) => secrets.get(placeOf(key, options)) ?? null),
      setValueWithKeySync: taking(
        ['string', 'string', 'object'],
        (text, key, options) => void secrets.set(placeOf(key, options), text),
      ),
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
    getString: taking(['string'], (key) => texts.get(key)),
    remove: taking(['string'], (key) => texts.delete(key)),
    set: taking(['string', 'string|number|boolean|object'], (key, value) => {
      if (!key) refuse('Cannot set a value for an empty key!')
      texts.set(key, value)
    }),
  })
}

/** What the store's engine refuses, so that no store is opened. */
function checkStore({ encryptionKey = '', encryptionType, id }) {
  taking(['string', 'string'], () => {})(id, encryptionKey)
  const longest = encryptionType === 'AES-256' ? 32 : 16
  if (!id || Buffer.byteLength(encryptionKey) > longest)
    refuse(`Failed to create MMKV instance! It takes a name, and a key of ${longest} bytes at most`)
}

const asArrayBuffer = (bytes) => new Uint8Array(bytes).buffer

function createCipher({ isCipher, cipherType, cipherKey, iv }) {
  const cipher = (isCipher ? createCipheriv : createDecipheriv)(cipherType, Buffer.from(cipherKey), Buffer.from(iv))
  return native({
    final: () => asArrayBuffer(cipher.final()),
    update: (data) => asArrayBuffer(cipher.update(Buffer.from(data))),
  })
}

/** Those that Nitro makes. */
function hybridObjects({ files }) {
  return native({
    CipherFactory: native({ createCipher }),
    MMKVFactory: native({
      createMMKV(configuration) {
        checkStore(configuration)
        const { id } = configuration
        if (!files.has(id)) files.set(id, createStore())
        return files.get(id)
      },
      existsMMKV: (id) => files.has(id),
    }),
    Pbkdf2: native({
      pbkdf2: async (password, salt, ...settings) =>
        asArrayBuffer(pbkdf2Sync(Buffer.from(password), Buffer.from(salt), ...settings)),
    }),
    Random: native({ randomFillSync: (buffer, start, size) => randomFillSync(new Uint8Array(buffer), start, size) }),
  })
}

module.exports = {
  EventEmitter,
  createStorage,
  expoModules,
  hybridObjects,
  native,
  reactNativeModules,
  taking,
  watchRefusals,
}
