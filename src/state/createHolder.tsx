import { createContext, type PropsWithChildren, useContext, useEffect, useState } from 'react'

interface HolderOptions<Offered, Store extends Offered, Parts, Props> {
  /** What the accessor gives where no holder stands around it. */
  outside: Offered
  /** What the store is made of: the stores of the holders around this one, and the holder's own properties. */
  useParts?: (props: Props) => Parts
  create: (parts: Parts) => Store
  /** Begins what goes on for as long as the app runs, and gives what ends it. */
  start?: (store: Store, parts: Parts) => (() => void) | undefined
}

/**
 * A holder of state that outlives a screen, and its accessor: `[GroupsProvider, useGroups]`. The store is made once, of
 * the parts that it is first given, and started once.
 */
export function createHolder<Offered extends object, Store extends Offered, Parts, Props extends object>({
  outside,
  useParts,
  create,
  start,
}: HolderOptions<Offered, Store, Parts, Props>) {
  const Context = createContext(outside)
  // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- nobody can read parts that nothing gives
  const useNoParts = () => undefined as Parts
  const useGivenParts = useParts ?? useNoParts

  const Provider = (props: PropsWithChildren<Props>) => {
    const given = useGivenParts(props)
    const [{ store, parts }] = useState(() => ({ parts: given, store: create(given) }))
    useEffect(() => start?.(store, parts), [store, parts])
    return <Context value={store}>{props.children}</Context>
  }

  return [Provider, () => useContext(Context)] as const
}
