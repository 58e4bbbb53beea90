// Bundles the engine into the one script text that the app carries. Runs after each install and before each command,
// so it must work with whatever Node the machine has.
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

import { buildSync } from 'esbuild'

const pathOf = (name) => fileURLToPath(new URL(name, import.meta.url))

const { outputFiles } = buildSync({
  entryPoints: [pathOf('main.ts')],
  bundle: true,
  minify: true,
  write: false,
  // The web views of phones from 2022 on.
  target: ['chrome97', 'safari15.2'],
})

export const engineScript = outputFiles[0].text

const file = pathOf('../src/forms/entry/calculations/engineScript.generated.ts')
const source = `export const calculationEngineScript = ${JSON.stringify(engineScript)}\n`
// An untouched file keeps the caches of the other tools.
if (!existsSync(file) || readFileSync(file, 'utf8') !== source) writeFileSync(file, source)
