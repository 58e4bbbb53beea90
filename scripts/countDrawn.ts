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
