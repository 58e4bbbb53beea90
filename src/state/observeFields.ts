import { makeAutoObservable, observableRef } from 'mobx'

/**
 * Makes a class a store: whoever reads its fields and getters learns of changes, and its methods make them. A field is
 * observed by its reference, since values are replaced and never changed in place. `except` names what isn't observed:
 * what the store is made of, functions that it was given, and what it notes for itself alone.
 */
export function observeFields(store: object, { except = [] }: { except?: readonly string[] } = {}) {
  const fields = Object.entries(store).filter(([, value]) => typeof value !== 'function')
  const annotations = [
    ...fields.map(([name]) => [name, observableRef] as const),
    ...except.map((name) => [name, false] as const),
  ]
  makeAutoObservable(store, Object.fromEntries(annotations), { autoBind: true })
}
