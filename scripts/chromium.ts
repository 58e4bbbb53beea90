/*
 * Tests folder and name pairs on disk to find a browser, and repeats the same search after an
 * install, so success is judged by the file being there, not by what apt-get reports.
 */
import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { join } from 'node:path'

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

/**
 * The order of folders counts before the order of NAMES: with /usr/bin:/opt/bin,
 * /usr/bin/google-chrome wins over /opt/bin/chromium.
 */
const onPath = () =>
  String(process.env['PATH'])
    .split(':')
    .flatMap((folder) => NAMES.map((name) => join(folder, name)))
    .find((file) => existsSync(file))

/** The browser for the journeys: CHROMIUM, else one on the path, else Debian's, installed where that is allowed. */
export const findChromium = (): string => {
  const found = process.env['CHROMIUM'] ?? onPath()
  if (found) return found
  // Windows has no getuid, hence the optional call.
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    console.log('Installing Chromium …')
    spawnSync('sh', ['-c', 'apt-get update -qq && apt-get install -y -qq chromium'], {
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
      stdio: ['ignore', 'ignore', 'inherit'],
    })
  }
  const installed = onPath()
  if (!installed) {
    console.error('The journeys need Chromium: install it, or set CHROMIUM to the path of your browser.')
    process.exit(1)
  }
  return installed
}
