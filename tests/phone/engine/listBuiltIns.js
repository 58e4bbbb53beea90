/*
 * Prints what the script engine that runs it has by itself: its globals, and the members of the standard constructors,
 * prototypes and namespaces, by path. A symbol stands in brackets; a prototype without a name of its own has one between
 * percent signs. Run by the engine's command line program, it makes `builtIns.json`.
 */
/* oxlint-disable no-undef, unicorn/no-array-sort -- There is neither a console nor `toSorted`. */

/** What that program adds. On a phone React Native adds its own. */
const SHELL = ['$262', 'alert', 'clearTimeout', 'console', 'createHeapSnapshot', 'gc', 'loadSegment', 'print', 'quit']
const ADDED = new Set([...SHELL, 'setImmediate', 'setTimeout'])
const OF_FUNCTIONS = new Set(['arguments', 'caller', 'length', 'name', 'prototype'])

const nameOf = (key) => (typeof key === 'symbol' ? `[${key.description}]` : key)
const compare = (one, other) => (one < other ? -1 : 1)
const found = {}
const seen = new Set()

// A function's statement would make another global of it.
const list = (path, object) => {
  if (object === null || !['function', 'object'].includes(typeof object) || seen.has(object)) return
  seen.add(object)
  const keys = Reflect.ownKeys(object)
  const names = keys.map(nameOf).filter((name) => typeof object !== 'function' || !OF_FUNCTIONS.has(name))
  found[path] = names.sort(compare)
  for (const key of keys) {
    const value = Object.getOwnPropertyDescriptor(object, key)?.value
    const isPart = key === 'prototype' || typeof value === 'object' || /^[A-Z]/.test(nameOf(key))
    if (isPart && key !== 'constructor') list(`${path}.${nameOf(key)}`, value)
  }
}

// Those without a name of their own come first, or they would be listed under one that depends on the engine.
const kindOf = Object.getPrototypeOf
const arrayIterator = kindOf([][Symbol.iterator]())
list('%TypedArray%', kindOf(Int8Array))
list('%ArrayIterator%.prototype', arrayIterator)
list('%MapIterator%.prototype', kindOf(new Map().entries()))
list('%SetIterator%.prototype', kindOf(new Set().values()))
list('%StringIterator%.prototype', kindOf(''[Symbol.iterator]()))
list('%RegExpStringIterator%.prototype', kindOf('a'.matchAll(/a/g)))
list(
  '%AsyncFunction%.prototype',
  kindOf(async () => {}),
)
list(
  '%GeneratorFunction%.prototype',
  kindOf(function* none() {}),
)
if (typeof Iterator === 'undefined') list('Iterator.prototype', kindOf(arrayIterator))
// Its parts are globals, too, in some engines.
list('Intl', Intl)

found.globalThis = Reflect.ownKeys(globalThis)
  .map(nameOf)
  .filter((name) => !ADDED.has(name))
  .sort(compare)
for (const name of found.globalThis) if (name !== 'globalThis') list(name, globalThis[name])

const inOrder = Object.entries(found).sort(([one], [other]) => compare(one, other))
print(JSON.stringify(Object.fromEntries(inOrder), null, 2))
