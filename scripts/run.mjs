// Runs one of the project's commands: `node scripts/run.mjs start`. This file alone must work on a machine
// that has only Node and npm, so it installs what is missing and hands over to the project's own Node.
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'

const root = dirname(dirname(fileURLToPath(import.meta.url)))
const bin = join(root, 'node_modules', '.bin')
const [command, ...rest] = process.argv.slice(2)

const run = (program, args) => {
  const env = { ...process.env, EXPO_NO_TELEMETRY: '1', EXPO_OFFLINE: '1', PATH: `${bin}:${process.env.PATH}` }
  return spawnSync(program, args, { cwd: root, env, stdio: 'inherit' }).status ?? 1
}

/** npm keeps a copy of the lock file's packages beside them; it differs from the lock file when something is missing. */
const isInstalled = () => {
  const installed = join(root, 'node_modules', '.package-lock.json')
  if (!existsSync(installed)) return false
  const wanted = JSON.parse(readFileSync(join(root, 'package-lock.json'), 'utf8')).packages
  const present = JSON.parse(readFileSync(installed, 'utf8')).packages
  return Object.entries(wanted).every(
    ([path, { version, optional }]) => !path || optional || present[path]?.version === version,
  )
}

if (!isInstalled()) {
  console.log('Installing packages …')
  const status = run('npm', ['ci', '--loglevel=error', '--no-audit', '--no-fund'])
  if (status !== 0) process.exit(status)
}

const node = existsSync(join(bin, 'node')) ? join(bin, 'node') : process.execPath
const engineStatus = run(node, [join('engine', 'build.mjs')])
if (engineStatus !== 0) process.exit(engineStatus)
process.exitCode = run(node, [
  '--disable-warning=MODULE_TYPELESS_PACKAGE_JSON',
  join('scripts', `${command}.ts`),
  ...rest,
])
