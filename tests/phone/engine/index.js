const { readFileSync } = require('node:fs')
const path = require('node:path')
const { runInNewContext } = require('node:vm')

const builtIns = JSON.parse(readFileSync(path.join(__dirname, 'builtIns.json'), 'utf8'))

/** The globals of the language, and none that a browser, a phone or Node adds. */
const standardGlobals = new Set(runInNewContext('Object.getOwnPropertyNames(globalThis)'))
standardGlobals.delete('console')

/** What every function has, and what tools of tests can't do without. */
const kept = new Set(['length', 'name', 'prototype', 'prepareStackTrace', 'stackTraceLimit'])
kept.add('formatRange').add('formatRangeToParts')

function removeMembers(object, isMissing) {
  for (const key of Reflect.ownKeys(object)) {
    if (isMissing(typeof key === 'symbol' ? `[${key.description}]` : key)) Reflect.deleteProperty(object, key)
  }
}

/**
 * Takes from a script's global object what the phones' engine lacks, so that a test fails where a phone would.
 * `builtIns.json` lists what it has: `listBuiltIns.js` printed that there. An update of React Native can bring another
 * engine, and needs a new list.
 */
function removeMissingBuiltIns(global) {
  const typedArray = Object.getPrototypeOf(global.Int8Array)
  for (const [place, names] of Object.entries(builtIns)) {
    const [root, ...rest] = place.split('.')
    const start = root === '%TypedArray%' ? typedArray : global[root]
    const object = rest.reduce((parent, name) => parent?.[name], start)
    // Some are Node's own, lent to the script.
    if (!object || start === global || start === globalThis[root]) continue
    removeMembers(object, (name) => !names.includes(name) && !kept.has(name))
  }
  removeMembers(global, (name) => standardGlobals.has(name) && !builtIns.globalThis.includes(name))
}

module.exports = { removeMissingBuiltIns }
