import type { AccountType, SavedAccount } from '@/storage'

interface Proof {
  /**
   * What the device keeps of the last sign-in: a password, with which it can compare what somebody types, or tokens of the
   * session, which only the server knows.
   */
  keeps: 'password' | 'tokens'
  /** Where the person goes when nothing that is kept leads in. */
  anew: 'password' | 'singleSignOn' | 'oAuth'
}

/** How the user of each type of account shows who they are. */
const PROOFS: Record<AccountType, Proof> = {
  password: { keeps: 'password', anew: 'password' },
  session: { keeps: 'password', anew: 'password' },
  pinLogin: { keeps: 'password', anew: 'password' },
  biometricLogin: { keeps: 'password', anew: 'password' },
  // Handed over by one of the former apps.
  persistent: { keeps: 'tokens', anew: 'password' },
  SSO: { keeps: 'tokens', anew: 'singleSignOn' },
  oAuth: { keeps: 'tokens', anew: 'oAuth' },
}

type Typed = Pick<SavedAccount, 'type'>

export const proofOf = ({ type }: Typed) => PROOFS[type]

/** Whether what is stored for the account is a token of its session, not a password. */
export const isSSOLike = (account: Typed | null) => account !== null && proofOf(account).keeps === 'tokens'
