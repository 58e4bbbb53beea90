/*
 * Runs the project's checks one after another and ends at the first that fails. With an argument,
 * it runs only the journeys that match it and skips the other checks.
 */
import { spawnSync } from 'node:child_process'
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

import { buildDevelopmentApp } from './build.ts'
import { findChromium } from './chromium.ts'

/**
 * The status is null when the program could not start or was killed by a signal; that counts as a
 * failure and exits with 1.
 */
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

const runJourneys = (...which: string[]) => {
  const browser = findChromium()
  buildDevelopmentApp()
  step('Journeys in the browser', 'node', ['--test', ...which], {
    CHROMIUM: browser,
    NODE_OPTIONS: '--disable-warning=MODULE_TYPELESS_PACKAGE_JSON',
  })
}

const journeys = readdirSync('tests/journeys')
  .filter((file) => file.endsWith('.test.ts'))
  .map((file) => join('tests/journeys', file))

const [wanted] = process.argv.slice(2)
if (wanted) {
  // The whole path is searched, so "journeys" picks every file. Files that match by path run
  // whole; only without one are tests chosen by name, from the files that contain the text.
  const files = journeys.filter((file) => file.includes(wanted))
  const holders = journeys.filter((file) => readFileSync(file, 'utf8').includes(wanted))
  if (files.length > 0) runJourneys(...files)
  else if (holders.length > 0) runJourneys('--test-name-pattern', wanted, ...holders)
  else console.error(`No journey is named "${wanted}".`)
  // A failed journey has already ended the process inside step.
  process.exit(files.length + holders.length > 0 ? 0 : 1)
}

console.log(`Node ${process.version}`)
step('Format', 'oxfmt', ['--check'])
step('Lint', 'oxlint', ['--deny-warnings'])
step('Types', 'npm', ['run', 'types'])
step('Unit and component tests', 'jest', ['--ci', '--silent'])
runJourneys(...journeys)
