import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { availableParallelism } from 'node:os'

/** So many days are worth a process of their own. */
const FEWEST_DAYS = 100

/**
 * Lives through days of people who work without a connection, and walks of others at the sign-in of a device that they
 * share: `npm run simulate -- 5000` through so many days, and `npm run simulate -- 1 4711` once more through the one with
 * that seed, which tells all that happened.
 */
const [days = 1000, firstDay = 1] = process.argv.slice(2).map(Number)

const live = async (from: number, count: number) => {
  const run = spawn('jest', ['tests/simulation', '--silent', '--reporters=summary', '--reporters=default'], {
    env: { ...process.env, DAYS: String(count), FIRST_DAY: String(from) },
    stdio: 'inherit',
  })
  const [status] = await once(run, 'exit')
  return status === 0
}

const processes = Math.min(availableParallelism(), Math.ceil(days / FEWEST_DAYS))
const share = Math.ceil(days / processes)
const runs = Array.from({ length: processes }, (_, index) => index * share)
  .filter((start) => start < days)
  .map((start) => live(firstDay + start, Math.min(share, days - start)))
process.exitCode = (await Promise.all(runs)).every(Boolean) ? 0 : 1
