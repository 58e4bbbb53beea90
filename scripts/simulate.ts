import { spawnSync } from 'node:child_process'

/**
 * Lives through days of people who work without a connection: `npm run simulate -- 5000` through so many, and
 * `npm run simulate -- 1 4711` once more through the one with that seed, which tells all that happened.
 */
const [days = '1000', firstDay = '1'] = process.argv.slice(2)

const { status } = spawnSync('jest', ['tests/simulation', '--silent', '--reporters=summary', '--reporters=default'], {
  env: { ...process.env, DAYS: days, FIRST_DAY: firstDay },
  stdio: 'inherit',
})
process.exitCode = status ?? 1
