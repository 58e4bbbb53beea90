/*
 * What the app uses and the phones' script engine lacks. `index.ts` loads this file before all others, and an engine
 * that has learned a method keeps its own.
 */
function toSorted<T>(this: readonly T[], compare?: (one: T, other: T) => number) {
  // oxlint-disable-next-line unicorn/no-array-sort -- There is no other here, and it's a copy.
  return Array.from(this).sort(compare)
}

if (!('toSorted' in Array.prototype)) {
  // oxlint-disable-next-line no-extend-native -- As the standard has it.
  Object.defineProperty(Array.prototype, 'toSorted', { configurable: true, value: toSorted, writable: true })
}
