/**
 * Runs in the page before the app: counts in `counter.drawn` what React has drawn of the components whose test id fits
 * the pattern, whether anything changed in them or not.
 */
export const countDrawn = (testIDs: string) => {
  const PERFORMED_WORK = 1
  const counter = { drawn: 0 }
  type Fiber = { flags: number; memoizedProps: unknown; child?: Fiber; sibling?: Fiber; alternate?: Fiber }
  const visit = (fiber: Fiber) => {
    const { testID } = Object(fiber.memoizedProps)
    if (fiber.flags & PERFORMED_WORK && new RegExp(testIDs).test(String(testID))) {
      counter.drawn++
      return
    }
    if (fiber.alternate?.child === fiber.child) return
    for (let child = fiber.child; child; child = child.sibling) visit(child)
  }
  Object.assign(window, {
    __REACT_DEVTOOLS_GLOBAL_HOOK__: {
      inject: () => 1,
      onCommitFiberRoot: (_: number, root: { current: Fiber }) => visit(root.current),
      onCommitFiberUnmount() {},
      supportsFiber: true,
    },
    counter,
  })
}

/** Runs in the page: types five digits where the focus is, and tells what each of them costs, in milliseconds. */
export const typeDigits = async () => {
  const { counter } = Object(window)
  const keys = []
  for (const text of ['1', '2', '3', '4', '5']) {
    counter.drawn = 0
    const start = performance.now()
    document.execCommand('insertText', false, text)
    const blocked = performance.now() - start
    await new Promise(requestAnimationFrame)
    keys.push({ blocked, frame: performance.now() - start, drawn: Number(counter.drawn) })
  }
  return keys
}
