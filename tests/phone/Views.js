/** The window of the phone. It is so high that lists draw all their rows, as nobody scrolls here. */
const WINDOW = { height: 4000, width: 400 }
const LINE_HEIGHT = 20
/** Milliseconds that a window takes to close. */
const CLOSING = 50

function lengthOf(value, whole) {
  const isShare = typeof value === 'string' && value.endsWith('%') && whole !== undefined
  if (isShare) return (parseFloat(value) / 100) * whole
  return typeof value === 'number' ? value : undefined
}

const isFlowing = ({ props }) => props.position !== 'absolute' && props.display !== 'none'

/** Whether a view that stands nowhere in the flow lies over all of its parent. */
const fillsParent = ({ props: { bottom, inset, left, position, right, top } }) =>
  position === 'absolute' && (inset === 0 || [bottom, left, right, top].every((edge) => edge === 0))

/** From the lowest to what lies over the others. */
const layersOf = (views) => views.toSorted((one, other) => (one.props.zIndex ?? 0) - (other.props.zIndex ?? 0))

/** Each of these gives a view a body, but for the values that say what holds without it. */
const BODY_MAKERS = {
  accessibilityElementsHidden: [false],
  accessibilityViewIsModal: [false],
  accessible: [false],
  backgroundColor: [0],
  collapsable: [true],
  elevation: [0],
  filter: [],
  focusable: [false],
  importantForAccessibility: ['auto'],
  nativeID: [''],
  opacity: [1],
  overflow: ['visible'],
  pointerEvents: ['auto', 'box-none'],
  shadowColor: [0],
  testID: [''],
  transform: [],
  zIndex: [],
}

/** Phones make nothing of a plain view that only holds or places others: a touch goes through it. */
const hasBody = ({ type, props }) =>
  type !== 'RCTView' ||
  Object.entries(props).some(([name, value]) => {
    if (value === undefined || value === null) return false
    const hearsTouches = /^on(Click|Pointer|Touch|(Start|Move)Should|Responder)/.test(name) && value !== false
    return hearsTouches || /^border.*Width$/.test(name) || BODY_MAKERS[name]?.includes(value) === false
  })

/**
 * What a phone shows. `manager` is the interface that React Native draws through; views are plain records, as a change
 * makes new ones. A view keeps its tag, and `instance` leads its events back to React.
 */
class Views {
  manager = {
    appendChild(parent, child) {
      parent.children.push(child)
      return parent
    },
    appendChildToSet: (set, child) => void set.push(child),
    cloneNodeWithNewChildren: (view, children = []) => ({ ...view, children: [...children] }),
    // The children are the argument that can be missing.
    cloneNodeWithNewChildrenAndProps(view, ...rest) {
      const [children, props] = rest.length === 2 ? rest : [[], ...rest]
      return { ...view, children: [...children], props: { ...view.props, ...props } }
    },
    cloneNodeWithNewProps: (view, props) => ({ ...view, props: { ...view.props, ...props } }),
    completeRoot: (_root, set) => this.#show(set),
    createChildSet: () => [],
    createNode: (tag, type, _root, props, instance) => ({ children: [], instance, props: props ?? {}, tag, type }),
    dispatchCommand: (view, name, args) => this.commands[name]?.(view, ...args),
    registerEventHandler: (dispatch) => {
      this.#dispatch = dispatch
    },
    unstable_ContinuousEventPriority: 2,
    unstable_DefaultEventPriority: 0,
    unstable_DiscreteEventPriority: 1,
    unstable_IdleEventPriority: 3,
    unstable_getCurrentEventPriority: () => this.#priority,
  }

  /** Makes a record one of the script's own. */
  copy = (record) => record
  /** Told of every event of a view. */
  onEvent = () => {}
  /** Told of what can't work on this phone. */
  onFault = () => {}
  /** By a view's type, what its native code does once the view is there. */
  onMount = {}
  /** By name, what native code does when the script tells a view to. */
  commands = {}

  #platform
  #dispatch
  #priority = 0
  #eventCount = 0
  #roots = []
  #isLaidOut = true
  /** All by the views' tags. */
  #parents = new Map()
  #frames = new Map()
  #mounted = new Set()
  /** The system's windows, by the tags of their views: over which other one they are, and how they stand. */
  #windows = new Map()

  constructor(platform) {
    this.#platform = platform
  }

  /** Those that exist. An iPhone creates none below `display: 'none'`. */
  *#existing(views = this.#roots) {
    for (const view of views) {
      if (view.props.display === 'none' && this.#platform === 'ios') continue
      yield view
      yield* this.#existing(view.children)
    }
  }

  /** Those that somebody sees: in the window in front, and on the screen in front. */
  *shown(views = this.#inFront()) {
    for (const view of views) {
      const isLeft = view.props.display === 'none' || view.props.activityState === 0
      if (isLeft || (view.type === 'ModalHostView' && !this.#isOpen(view))) continue
      yield view
      yield* this.shown(view.type === 'RNSScreenStack' ? view.children.slice(-1) : view.children)
    }
  }

  #inFront() {
    const window = [...this.#existing()].findLast((view) => view.type === 'ModalHostView' && this.#isOpen(view))
    return window?.children ?? this.#roots
  }

  #isOpen = ({ tag }) => this.#windows.get(tag)?.state === 'open'

  parentOf = ({ tag }) => this.#parents.get(tag)

  /** Left, top, width and height in the window. */
  frameOf = ({ tag }) => this.#frames.get(tag) ?? [0, 0, 0, 0]

  send(view, event, payload = {}) {
    const copy = this.copy(payload)
    this.#dispatch(view.instance, event, copy)
    this.onEvent(view.tag, event.replace(/^top/, 'on'), copy)
  }

  /** What lies over this view, so that a finger can't reach it. */
  coverOf(view) {
    const parent = this.parentOf(view)
    const layers = layersOf(parent?.children ?? this.#roots)
    const cover = this.#topOf(layers.slice(layers.findIndex(({ tag }) => tag === view.tag) + 1))
    return cover ?? (parent && parent.type !== 'ModalHostView' ? this.coverOf(parent) : undefined)
  }

  /** What takes a touch anywhere on these views. */
  #topOf(views) {
    for (const view of layersOf(views).toReversed()) {
      const { activityState, display, pointerEvents } = view.props
      const isThere = display !== 'none' && activityState !== 0 && view.type !== 'ModalHostView'
      if (!isThere || pointerEvents === 'none' || !fillsParent(view)) continue
      const top = pointerEvents === 'box-only' ? undefined : this.#topOf(view.children)
      if (top) return top
      if (pointerEvents !== 'box-none' && hasBody(view)) return view
    }
    return undefined
  }

  press(view) {
    const [left, top] = this.frameOf(view)
    const touch = { identifier: 0, locationX: 1, locationY: 1, pageX: left + 1, pageY: top + 1, target: view.tag }
    const changedTouches = [{ ...touch, timestamp: performance.now() }]
    this.#priority = 1
    this.send(view, 'topTouchStart', { ...touch, changedTouches, touches: changedTouches })
    this.send(view, 'topTouchEnd', { ...touch, changedTouches, touches: [] })
    this.#priority = 0
  }

  /** Into an input, and on with the keyboard's own button. */
  type(view, text) {
    const target = view.tag
    this.send(view, 'topFocus', { target })
    this.send(view, 'topChange', { eventCount: ++this.#eventCount, target, text })
    this.send(view, 'topSubmitEditing', { target, text })
    this.send(view, 'topEndEditing', { target, text })
    this.send(view, 'topBlur', { target })
  }

  #show(views) {
    this.#roots = views
    this.#parents.clear()
    const noteChildren = (parent) => {
      for (const child of parent.children) {
        this.#parents.set(child.tag, parent)
        noteChildren(child)
      }
    }
    views.forEach(noteChildren)
    if (this.#isLaidOut) setTimeout(() => this.#layOut())
    this.#isLaidOut = false
  }

  #layOut() {
    this.#isLaidOut = true
    const before = this.#frames
    this.#frames = new Map()
    for (const view of this.#roots) this.#place(view, 0, 0, WINDOW.width, WINDOW.height)
    const existing = [...this.#existing()]
    this.#keepWindows(existing.filter(({ type }) => type === 'ModalHostView'))
    const isNew = ({ tag }) => !this.#mounted.has(tag)
    const mounted = existing.filter(isNew)
    this.#mounted = new Set(existing.map(({ tag }) => tag))
    this.#findMissingPages(this.#roots)
    if (this.#platform === 'android') this.#findUnnamedInputs(existing)
    for (const view of mounted) this.onMount[view.type]?.(view)
    for (const view of existing) {
      const [x, y, width, height] = this.frameOf(view)
      if (!view.props.onLayout || before.get(view.tag)?.join() === [x, y, width, height].join()) continue
      const [left, top] = this.frameOf(this.parentOf(view) ?? view)
      this.send(view, 'topLayout', { layout: { height, width, x: x - left, y: y - top } })
    }
  }

  /** Whoever waits for a page's answer would wait for ever. */
  #findMissingPages(views) {
    for (const view of views) {
      if (view.type === 'RNCWebView' && !this.#mounted.has(view.tag))
        this.onFault(new Error("A web page stands below `display: 'none'`, where an iPhone creates nothing"))
      this.#findMissingPages(view.children)
    }
  }

  /** A screen reader finds the view that names an input only if that is important to it. */
  #findUnnamedInputs(views) {
    const names = new Map(views.map((view) => [view.props.nativeID, view]))
    for (const { props } of views) {
      if (!props.accessibilityLabelledBy) continue
      const name = names.get(props.accessibilityLabelledBy)
      if (name?.props.importantForAccessibility !== 'yes')
        this.onFault(new Error(`On Android, nothing names the input ${props.testID}`))
    }
  }

  /** A rough flexbox. Gives the view's height, which is that of its content unless another is given. */
  #place(view, left, top, givenWidth, givenHeight) {
    const { props, children, type } = view
    const width = lengthOf(props.width, givenWidth) ?? givenWidth
    const height = lengthOf(props.height, givenHeight) ?? givenHeight
    const isRow = props.flexDirection?.startsWith('row') ?? false
    const flowing = children.filter(isFlowing)
    const share = isRow ? width / flowing.length : width
    const isGrowing = ({ props: { flex, flexGrow } }) => !isRow && height !== undefined && (flex > 0 || flexGrow > 0)
    const growing = flowing.filter(isGrowing)
    let used = 0
    for (const [place, child] of flowing.entries()) {
      if (isGrowing(child)) continue
      if (isRow) used = Math.max(used, this.#place(child, left + share * place, top, share))
      else used += this.#place(child, left, top + used, share)
    }
    const rest = Math.max(0, (height ?? 0) - used) / growing.length
    for (const child of growing) used += this.#place(child, left, top + used, share, rest)
    const hasText = type === 'RCTText' || type.includes('TextInput')
    const ownHeight = height ?? Math.max(used, hasText ? LINE_HEIGHT : 0, lengthOf(props.minHeight) ?? 0)
    for (const child of children.filter(({ props: { position } }) => position === 'absolute')) {
      const { bottom, inset, top: below } = child.props
      const isStretched = inset !== undefined || (bottom !== undefined && below !== undefined)
      this.#place(child, left, top, width, isStretched ? ownHeight : undefined)
    }
    this.#frames.set(view.tag, [left, top, width, ownHeight])
    return ownHeight
  }

  /**
   * Opens and closes the system's windows. An iPhone shows one at a time over the same screen: it forgets any that comes
   * before the last has gone. It also tells when one has gone, unless the view went with it.
   */
  #keepWindows(views) {
    const isWanted = (tag) => views.some((view) => view.tag === tag && view.props.visible)
    for (const [tag, window] of this.#windows) {
      if (window.state === 'closing' || isWanted(tag)) continue
      window.state = 'closing'
      setTimeout(() => {
        this.#windows.delete(tag)
        const view = [...this.#existing()].find((one) => one.tag === tag)
        if (view && this.#platform === 'ios') this.send(view, 'topDismiss')
      }, CLOSING)
    }
    for (const view of views) {
      if (!view.props.visible || this.#windows.has(view.tag)) continue
      const over = this.#windowOf(view)
      const isTaken = [...this.#windows.values()].some((other) => other.over === over && other.state !== 'forgotten')
      const state = isTaken && this.#platform === 'ios' ? 'forgotten' : 'open'
      const hidesOthers = this.#platform === 'ios' && view.props.presentationStyle === 'fullScreen'
      this.#windows.set(view.tag, { hidesOthers, over, state })
      if (state === 'open') setTimeout(() => this.send(view, 'topShow'))
    }
  }

  /** The tag of the system's window that holds a view; none in the app's first. */
  #windowOf(view) {
    const parent = this.parentOf(view)
    return parent?.type === 'ModalHostView' ? parent.tag : parent && this.#windowOf(parent)
  }

  /** Whether a full-screen window has taken the view off the screen. */
  isTakenOff(view) {
    const own = this.#windowOf(view)
    return [...this.#windows.values()].some(
      ({ hidesOthers, over, state }) => hidesOthers && over === own && state === 'open',
    )
  }
}

module.exports = { Views, WINDOW }
