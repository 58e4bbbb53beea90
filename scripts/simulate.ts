import { spawn } from 'node:child_process'
import { text } from 'node:stream/consumers'
import { availableParallelism } from 'node:os'

/** So many days share a process. More of them would fill the memory. */
const PIECE = 100

/**
 * Lives through days of people who work without a connection, and walks of others at the sign-in of a device that they
 * share: `npm run simulate -- 5000` through so many days, and `npm run simulate -- 1 4711` once more through the one with
 * that seed, which tells all that happened.
 */
const [days = 1000, firstDay = 1] = process.argv.slice(2).map(Number)

let begun = 0
let lived = 0

const liveThroughPieces = async () => {
  while (begun < days) {
    const count = Math.min(PIECE, days - begun)
    const from = firstDay + begun
    begun += count
    const run = spawn('jest', ['tests/simulation', '--runInBand', '--silent', '--reporters=default'], {
      env: { ...process.env, DAYS: String(count), FIRST_DAY: String(from) },
      stdio: ['ignore', 'ignore', 'pipe'],
    })
    const [told] = await Promise.all([text(run.stderr), new Promise((resolve) => run.on('exit', resolve))])
    lived += count
    if (run.exitCode !== 0) {
      process.exitCode = 1
      console.error(told)
    }
    console.log(`${lived} of ${days} days`)
  }
}

await Promise.all(Array.from({ length: availableParallelism() }, liveThroughPieces))
