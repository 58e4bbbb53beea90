/*
 * Runs changePassword with stubbed answers of the user's service and then reads the double of the
 * credential store. A row overrides at most one answer and names the expected outcome and secret:
 * only full success turns pool-1 into pool-2.
 */
import { storedCredentials } from '@/platform/credentials/double'

import { changePassword } from './changePassword'

const parts: Parameters<typeof changePassword>[0] = {
  accounts: {
    currentAccount: { active: true, id: 7, type: 'password', url: 'https://club.com/rowing', username: 'anna' },
  },
  user: {
    // These defaults let each step pass, so a row overrides just the step that it wants to fail.
    changePassword: async () => true,
    user: { id: 1, username: 'anna' },
    validateNewPasswordWithServer: async () => [],
    verifyPassword: async () => true,
  },
}

/**
 * A function, so that the rejection arises when it is called and not before a test handles it.
 */
const reject = () => Promise.reject(new Error('No answer'))

test.each<[string, Partial<typeof parts.user>, unknown, string]>([
  ['a good password', {}, 'changed', 'pool-2'],
  ['a wrong old one', { verifyPassword: async () => false }, 'wrongPassword', 'pool-1'],
  ['conditions', { validateNewPasswordWithServer: async () => ['Be new'] }, { unmet: ['Be new'] }, 'pool-1'],
  ['no verdict', { validateNewPasswordWithServer: reject }, 'notValidated', 'pool-1'],
  ['a server that refuses', { changePassword: reject }, 'notChanged', 'pool-1'],
])('%s: the device keeps the password that the server has', async (_, answers, outcome, stored) => {
  const fields = JSON.stringify({ url: 'https://club.com/rowing', username: 'anna' })
  // Filled again for each row, because a success leaves pool-2 behind. The key ends in the
  // account's id 7, not in the user's id 1.
  storedCredentials.set('kelvora:7', { secret: 'pool-1', username: fields })
  expect(await changePassword({ ...parts, user: { ...parts.user, ...answers } }, 'pool-1', 'pool-2')).toEqual(outcome)
  expect(storedCredentials.get('kelvora:7')?.secret).toBe(stored)
})
