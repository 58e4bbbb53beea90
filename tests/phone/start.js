const { readdirSync, readFileSync } = require('node:fs')
const path = require('node:path')
const { setImmediate: nextTurn } = require('node:timers/promises')
const { createContext, runInContext, Script } = require('node:vm')

const { removeMissingBuiltIns } = require('./engine')

/*
 * Starts the bundles of both phones as far as the first screen: `npm run check:phones`. The other tests have a browser's
 * or Node's facilities around them, and never load what the phones' own adapters import.
 *
 * Tells, too, how long the script works for that. The command has it compiled first and then interpreted, as phones do;
 * a phone needs several times as long.
 */
const folder = path.join(process.argv[2], '_expo/static/js')
const device = readFileSync(path.join(__dirname, 'device.js'), 'utf8')
const { version: nitroVersion } = require('react-native-nitro-modules/package.json')
/** Milliseconds until a start has failed. */
const PATIENCE = 20_000
const [galleryRoot] = readFileSync('src/gallery/index.ts', 'utf8').match(/\w+Root/)

/** How many files the bundle has, and how many of them have been loaded. The bundler defines each by a call of `__d`. */
function countFiles(phone) {
  const files = { all: 0, loaded: 0 }
  let define
  Object.defineProperty(phone, '__d', {
    get: () => define,
    set(original) {
      define = (load, ...rest) => {
        files.all++
        const loadAndCount = (...parts) => {
          files.loaded++
          load(...parts)
        }
        original(loadAndCount, ...rest)
      }
    },
  })
  return files
}

async function start(platform) {
  const failures = []
  const logged = []
  // The phones' script engine has these by itself, and no more of what a browser has.
  const engine = { TextDecoder, TextEncoder, atob, btoa }
  const phone = createContext({
    ...engine,
    clearInterval,
    clearTimeout,
    fail: (error) => failures.push(error.stack),
    nativeLoggingHook: (line) => logged.push(line),
    nitroVersion,
    setInterval,
    setTimeout,
  })
  removeMissingBuiltIns(runInContext('globalThis', phone))
  runInContext(device, phone)
  const files = countFiles(phone)
  const [bundle] = readdirSync(path.join(folder, platform))
  const code = readFileSync(path.join(folder, platform, bundle), 'utf8')
  if (code.includes(galleryRoot))
    throw new Error(`${platform}: holds the gallery of components, which only developers see`)
  const script = new Script(code)
  const started = performance.now()
  script.runInContext(phone)
  if (!failures.length) phone.openApp('QPXApp')
  while (!failures.length && performance.now() < started + PATIENCE) {
    if (phone.shownTexts().includes('Sign in')) {
      const time = Math.round(performance.now() - started)
      const note = logged.find((line) => line.startsWith('[SECURE-STORAGE]'))
      if (note) throw new Error(`${platform}: a release build writes its notes into the phone's log: ${note}`)
      const share = `${files.loaded} of its ${files.all} files`
      if (files.loaded > files.all / 2) throw new Error(`${platform}: loads ${share} before anything is opened`)
      return console.log(`${platform}: shows the sign-in screen after ${time} ms, with ${share}`)
    }
    await nextTurn()
  }
  throw new Error(`${platform}: ${failures[0] ?? `shows only ${JSON.stringify(phone.shownTexts())}`}`)
}

start('android')
  .then(() => start('ios'))
  .then(
    () => process.exit(0),
    (failure) => {
      console.error(failure)
      process.exit(1)
    },
  )
