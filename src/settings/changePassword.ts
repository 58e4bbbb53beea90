import { isEmptyAnswer } from '@/api'
import { updateProfilePassword, type useAccounts, type useUser } from '@/session'

interface PasswordParts {
  readonly user: Pick<
    ReturnType<typeof useUser>,
    'changePassword' | 'user' | 'validateNewPasswordWithServer' | 'verifyPassword'
  >
  readonly accounts: Pick<ReturnType<typeof useAccounts>, 'currentAccount'>
}

/** What became of a new password. `unmet` are the server's own conditions, in its words. */
export type PasswordOutcome = 'changed' | 'wrongPassword' | 'notValidated' | 'notChanged' | { unmet: readonly string[] }

/** Changes the password on the server, and then what the device signs in with. It rejects when nobody answers. */
export async function changePassword(
  { user, accounts }: PasswordParts,
  current: string,
  next: string,
): Promise<PasswordOutcome> {
  const account = accounts.currentAccount
  if (!user.user) return 'notChanged'
  if (!(await user.verifyPassword(current))) return 'wrongPassword'

  const verdict = await user.validateNewPasswordWithServer(next, user.user.id).catch(() => 'failed')
  if (Array.isArray(verdict) && verdict.length > 0) return { unmet: [...new Set(verdict.map(String))] }
  if (!isEmptyAnswer(verdict)) return 'notValidated'

  if (!(await user.changePassword(current, next).catch(() => false))) return 'notChanged'
  if (account) await updateProfilePassword(account.id, next)
  return 'changed'
}
