const { readFileSync } = require('node:fs')
const { setImmediate: nextTurn } = require('node:timers/promises')

const { compile, readBundle } = require('./bundles')
const { Phone } = require('./Phone')

/*
 * Starts the bundles of both phones as far as the first screen. The other tests have a browser's or Node's facilities
 * around them, and never load what the phones' own adapters import.
 *
 * Tells, too, how long the script works for that. The command has it compiled first and then interpreted, as phones do;
 * a phone needs several times as long.
 */
/** Milliseconds until a start has failed. */
const PATIENCE = 20_000
const [galleryRoot] = readFileSync('src/gallery/index.ts', 'utf8').match(/\w+Root/)

/** How many files the bundle has, and how many of them have been loaded. The bundler defines each by a call of `__d`. */
function countFiles({ context }) {
  const files = { all: 0, loaded: 0 }
  let define
  Object.defineProperty(context, '__d', {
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
  const code = readBundle(process.argv[2], platform)
  if (code.includes(galleryRoot))
    throw new Error(`${platform}: holds the gallery of components, which only developers see`)
  const bundle = compile(code)
  const phone = new Phone(platform)
  const files = countFiles(phone)
  const started = performance.now()
  phone.start(bundle)
  while (!phone.failures.length && performance.now() < started + PATIENCE) {
    if (phone.shownTexts().includes('Sign in')) {
      const time = Math.round(performance.now() - started)
      const note = phone.logged.find((line) => line.startsWith('[SECURE-STORAGE]'))
      if (note) throw new Error(`${platform}: a release build writes its notes into the phone's log: ${note}`)
      const share = `${files.loaded} of its ${files.all} files`
      if (files.loaded > files.all / 2) throw new Error(`${platform}: loads ${share} before anything is opened`)
      return console.log(`${platform}: shows the sign-in screen after ${time} ms, with ${share}`)
    }
    await nextTurn()
  }
  throw new Error(`${platform}: ${phone.failures[0]?.stack ?? `shows only ${JSON.stringify(phone.shownTexts())}`}`)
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
