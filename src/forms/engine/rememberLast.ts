/**
 * Work that is done for a thing again only once the values differ that it is done with. Values are replaced and never
 * changed in place, so the same ones give the same result. Results are shared: nobody may change them.
 */
export function rememberLast<Thing extends object, Values extends readonly unknown[], Result>(
  work: (thing: Thing, ...values: Values) => Result,
) {
  const known = new WeakMap<Thing, { values: Values; result: Result }>()
  return (thing: Thing, ...values: Values) => {
    const last = known.get(thing)
    if (last && values.every((value, index) => Object.is(value, last.values[index]))) return last.result
    const result = work(thing, ...values)
    known.set(thing, { values, result })
    return result
  }
}
