import { spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

const SOURCES = ['src', 'engine', 'index.ts', 'app.config.ts', 'metro.config.js', 'package-lock.json', 'tsconfig.json']

const filesBelow = (path: string): string[] =>
  statSync(path).isDirectory()
    ? readdirSync(path)
        .toSorted()
        .flatMap((name) => filesBelow(join(path, name)))
    : [path]

const fingerprint = (settings: object) => {
  const hash = createHash('sha256').update(JSON.stringify(settings))
  for (const file of SOURCES.flatMap(filesBelow)) hash.update(file).update(readFileSync(file))
  return hash.digest('hex')
}

/** The folder of the browser app, built with these settings unless it still is what the sources say. */
export const buildBrowserApp = (folder: string, settings: Record<string, string>): string => {
  const stamp = join(folder, '.fingerprint')
  const wanted = fingerprint(settings)
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return folder

  console.log('Building the app for the browser …')
  rmSync(folder, { force: true, recursive: true })
  const { status } = spawnSync('expo', ['export', '-p', 'web', '--output-dir', folder], {
    env: { ...process.env, ...settings, CI: '1' },
    stdio: ['ignore', 'ignore', 'inherit'],
  })
  if (status !== 0) throw new Error('The app could not be built for the browser.')
  writeFileSync(stamp, wanted)
  return folder
}

export const buildDevelopmentApp = () => buildBrowserApp('dist/development', { EXPO_PUBLIC_DEV_MODE: 'true' })
