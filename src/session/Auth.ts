import type { SessionParts } from './parts'
import { createQuickLogin, type QuickLogin } from './quickLogin'
import { createRenewal, type Renewal } from './renewal'
import type { ServerSession } from './ServerSession'
import { createSignIn, type SignIn } from './signIn'
import { createSignOut, type SignOut } from './signOut'

type SessionAccess = Pick<
  ServerSession,
  | 'isAuthed'
  | 'setIsAuthed'
  | 'loginActions'
  | 'setLoginActions'
  | 'clearLoginActionOfType'
  | 'fetchApplicationDetails'
  | 'checkLoginType'
  | 'fetchSSOUrl'
  | 'fetchOAuthUrlMobile'
  | 'sendForgotPassword'
>

/** Everything that signs users in and out, and the server's session that it leads to. */
export interface Auth extends SessionAccess, SignIn, SignOut, QuickLogin, Renewal {}

export function createAuth(parts: SessionParts): Auth {
  const { session } = parts
  const signOut = createSignOut(parts)
  const { signIn, enterAgain } = createSignIn(parts, signOut)
  const quickLogin = createQuickLogin(parts, signIn)

  return {
    get isAuthed() {
      return session.isAuthed
    },
    get loginActions() {
      return session.loginActions
    },
    setIsAuthed: session.setIsAuthed,
    setLoginActions: session.setLoginActions,
    clearLoginActionOfType: session.clearLoginActionOfType,
    fetchApplicationDetails: session.fetchApplicationDetails,
    checkLoginType: session.checkLoginType,
    fetchSSOUrl: session.fetchSSOUrl,
    fetchOAuthUrlMobile: session.fetchOAuthUrlMobile,
    sendForgotPassword: session.sendForgotPassword,
    ...signIn,
    ...quickLogin,
    ...signOut,
    ...createRenewal(parts, enterAgain, quickLogin, signOut),
  }
}
