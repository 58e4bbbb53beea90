import assert from 'node:assert/strict'

import { eventually } from './eventually.ts'
import type { Journey } from './journey.ts'

/**
 * The app asks by itself whether its session holds, soon after each sign-in. Whoever ends the session before is led to the
 * sign-in by that, and not by what they press next.
 */
export const whenChecked = ({ requests }: Pick<Journey, 'requests'>) =>
  eventually(async () => {
    const asked = await requests()
    const signIn = asked.findLastIndex(({ path }) => path.endsWith('user/loginUser'))
    const check = asked.slice(signIn).find(({ path }) => path.endsWith('user/isLoggedIn'))
    assert(check?.status)
  })
