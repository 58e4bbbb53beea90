/*
 * Checks when the form drops a password that it has handed over, with fake timers in place of a
 * minute's wait.
 */
import { startSession } from '../../sessionForTests'
import { SignInForm } from './SignInForm'

test.each([
  ['that a team shares, at once', true, ['', '']],
  ['of one person, after a minute', false, ['pool-1', '']],
])('a password that was sent leaves the form on a device %s', (_, isShared, left) => {
  jest.useFakeTimers()
  const { auth, stop } = startSession()
  const form = new SignInForm(auth, null, { password: 'pool-1', username: 'anna' })
  expect(form.takeCredentials(isShared)).toEqual({ password: 'pool-1', username: 'anna' })
  // Read before the clock moves: the first entry is the state right after sending.
  const passwords = [form.password]
  jest.advanceTimersByTime(60_000)
  expect([...passwords, form.password]).toEqual(left)
  stop()
})
