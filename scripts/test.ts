import { spawnSync } from 'node:child_process'

import { buildDevelopmentApp } from './build.ts'
import { findChromium } from './chromium.ts'

const step = (name: string, program: string, args: string[], settings: Record<string, string> = {}) => {
  console.log(`\n== ${name}`)
  const started = Date.now()
  const { status } = spawnSync(program, args, { env: { ...process.env, ...settings }, stdio: 'inherit' })
  if (status !== 0) {
    console.error(`\n${name}: failed`)
    process.exit(status ?? 1)
  }
  console.log(`${name}: passed in ${Math.round((Date.now() - started) / 1000)} s`)
}

console.log(`Node ${process.version}`)
step('Format', 'oxfmt', ['--check'])
step('Lint', 'oxlint', ['--deny-warnings'])
step('Types', 'tsc', ['--noEmit'])
step('Unit and component tests', 'jest', ['--ci', '--silent'])

const browser = findChromium()
buildDevelopmentApp()
step('Journeys in the browser', 'node', ['--test', 'tests/journeys/**/*.test.ts'], {
  CHROMIUM: browser,
  NODE_OPTIONS: '--disable-warning=MODULE_TYPELESS_PACKAGE_JSON',
})
