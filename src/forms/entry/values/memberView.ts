import { createAtom, type IAtom, untracked } from 'mobx'

/**
 * Reads a record that is replaced as a whole, so that whoever reads one member while drawing is drawn again for that one
 * alone. Who lists the members depends on all of them. It costs what is read, however many members there are.
 */
export function memberView<Members extends object>(read: () => Members) {
  const atoms = new Map<string, IAtom>()
  const atomOf = (name: string) => {
    const atom = atoms.get(name) ?? createAtom(name)
    atoms.set(name, atom)
    return atom
  }
  // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- it has the members that it reads
  const view = new Proxy({} as Members, {
    get(_, name) {
      if (typeof name === 'string') atomOf(name).reportObserved()
      return untracked(() => Reflect.get(read(), name))
    },
    has: (_, name) => Reflect.has(read(), name),
    ownKeys: () => Reflect.ownKeys(read()),
    getOwnPropertyDescriptor: (_, name) => Reflect.getOwnPropertyDescriptor(read(), name),
    set: () => false,
  })
  return {
    view,
    /** Tells those who have read a member that it has changed. */
    reportChanged: (name: string) => atoms.get(name)?.reportChanged(),
  }
}
