import { createContext, runInContext } from 'node:vm'

import type { EnginePage } from './EnginePage'

/** Gives the engine a bare page, with no more in it than a phone of 2022 has. The scripts that it was asked to run. */
export function openPage(engine: EnginePage) {
  const window = { ReactNativeWebView: { postMessage: engine.receive } }
  const page = createContext({ window, console })
  runInContext(
    `for (const name of ['at', 'findLast', 'findLastIndex', 'toSorted', 'toReversed', 'toSpliced', 'with']) delete Array.prototype[name]
    for (const name of ['hasOwn', 'groupBy']) delete Object[name]`,
    page,
  )
  const scripts: string[] = []
  engine.attach({
    run: (script) => {
      scripts.push(script)
      runInContext(script, page)
    },
    reload: () => {},
    goBack: () => {},
  })
  return scripts
}
