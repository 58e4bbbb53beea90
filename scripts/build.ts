/*
 * Exports the app for the browser, and skips the work when the folder already holds the wanted
 * build. A hash over the sources and public settings is compared with the one stored in the
 * folder. On a difference the export goes to a folder beside it, which replaces the old one only
 * once it is complete. Paths are relative, so it must run from the project's root.
 */
import { spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

const SOURCES = ['src', 'engine', 'index.ts', 'app.config.ts', 'metro.config.js', 'package-lock.json', 'tsconfig.json']

const filesBelow = (path: string): string[] =>
  statSync(path).isDirectory()
    ? readdirSync(path)
        .toSorted()
        .flatMap((name) => filesBelow(join(path, name)))
    : [path]

/** From where the bundler takes settings, beside the environment. */
const SETTINGS_FILES = ['.env', '.env.local', '.env.production', '.env.production.local']

const fingerprint = (environment: NodeJS.ProcessEnv) => {
  const settings = Object.keys(environment).filter((name) => name.startsWith('EXPO_PUBLIC_'))
  // The sorted list makes JSON.stringify write just these settings, in this order: other
  // variables, or another order of the same ones, cause no new build.
  const hash = createHash('sha256').update(JSON.stringify(environment, settings.toSorted()))
  const files = [...SOURCES, ...SETTINGS_FILES.filter(existsSync)]
    .flatMap(filesBelow)
    .filter((file) => !file.includes('.test.'))
  // The path is hashed with the content, so renaming a file counts as a change, too.
  for (const file of files) hash.update(file).update(readFileSync(file))
  return hash.digest('hex')
}

/** The folder of the browser app, built with these settings unless it still is what the sources say. */
export const buildBrowserApp = (folder: string, settings: Record<string, string>): string => {
  const stamp = join(folder, '.fingerprint')
  const environment = { ...process.env, ...settings }
  const wanted = fingerprint(environment)
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return folder

  console.log('Building the app for the browser …')
  const fresh = `${folder}-${process.pid}`
  const { status } = spawnSync('expo', ['export', '-p', 'web', '--output-dir', fresh], {
    env: { ...environment, CI: '1' },
    stdio: ['ignore', 'ignore', 'inherit'],
  })
  // The status is null when the command couldn't be started or was killed, which ends here as
  // well.
  if (status !== 0) {
    rmSync(fresh, { force: true, recursive: true })
    console.error('The app could not be built for the browser.')
    process.exit(1)
  }
  // Written after the export has succeeded, and moved along with it, so a folder never gets the
  // stamp of a failed build.
  writeFileSync(join(fresh, '.fingerprint'), wanted)
  // A server may still be serving the old one, so it goes at the last moment.
  rmSync(folder, { force: true, recursive: true })
  renameSync(fresh, folder)
  return folder
}

export const buildDevelopmentApp = () => buildBrowserApp('dist/development', { EXPO_PUBLIC_DEV_MODE: 'true' })
