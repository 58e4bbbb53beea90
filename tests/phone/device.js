/*
 * A phone, as far as the app's script can tell: what the system gives to the script engine before the bundle runs, and
 * nothing that only browsers have. Native code answers `anything`, apart from the few answers that matter.
 */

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

const modules = native({
  EXDevLauncher: null,
  NativeMicrotasksCxx: { queueMicrotask: (task) => void Promise.resolve().then(task) },
  NativeReactNativeFeatureFlagsCxx: new Proxy({}, { get: () => () => false }),
  NitroModules: native({ install: () => undefined }),
})

class EventEmitter {
  addListener() {
    return { remove() {} }
  }
}
const expoModules = native({
  ExpoLocalization: { getCalendars: () => [{}], getLocales: () => [{ languageTag: 'en-GB' }] },
  ExpoUpdates: new EventEmitter(),
  NotificationsServerRegistrationModule: native({ getRegistrationInfoAsync: async () => null }),
  FileSystem: native({
    FileSystemDirectory: class {
      uri = 'file:///app'
      validatePath() {}
    },
  }),
})

const startModule = {}
let sendEvent
/** What the app drew last. */
let views = []

Object.assign(globalThis, {
  HermesInternal: { getRuntimeProperties: () => ({}), hasPromise: () => true },
  NitroModulesProxy: native({
    createHybridObject: () => native({ createMMKV: () => native({ getString: () => undefined }) }),
    version: nitroVersion,
  }),
  RN$Bridgeless: true,
  RN$handleException(error, isFatal) {
    if (isFatal) fail(error)
    return true
  },
  RN$registerCallableModule(name, start) {
    startModule[name] = start
  },
  __reanimatedModuleProxy: anything(),
  __turboModuleProxy: (name) => modules[name],
  __workletsModuleProxy: native({ synchronizableGetDirty: () => false }),
  expo: {
    EventEmitter,
    NativeModule: EventEmitter,
    SharedObject: EventEmitter,
    modules: expoModules,
  },
  global: globalThis,
  nativeFabricUIManager: native({
    appendChild(parent, child) {
      parent.children.push(child)
      return parent
    },
    appendChildToSet: (set, child) => set.push(child),
    cloneNodeWithNewChildren: (view, children = []) => ({ ...view, children }),
    cloneNodeWithNewChildrenAndProps: (view, children, props) => ({
      ...view,
      children,
      props: { ...view.props, ...props },
    }),
    cloneNodeWithNewProps: (view, props) => ({ ...view, props: { ...view.props, ...props } }),
    completeRoot(_root, set) {
      views = set
    },
    createChildSet: () => [],
    createNode(_tag, type, _root, props, instance) {
      // Nothing is drawn before the system has told how much of the window it covers.
      if (type === 'RNCSafeAreaProvider') {
        const frame = { height: 800, width: 400, x: 0, y: 0 }
        const insets = { bottom: 0, left: 0, right: 0, top: 0 }
        setTimeout(() => sendEvent(instance, 'topInsetsChange', { frame, insets }))
      }
      return { children: [], props, type }
    },
    registerEventHandler(handler) {
      sendEvent = handler
    },
  }),
  nativeModuleProxy: modules,
})

const textsIn = (shown) =>
  shown.flatMap(({ children, props, type }) => (type === 'RCTRawText' ? [props.text] : textsIn(children)))

Object.assign(globalThis, {
  openApp: (name) => startModule.AppRegistry().runApplication(name, { fabric: true, initialProps: {}, rootTag: 1 }),
  shownTexts: () => textsIn(views),
})
