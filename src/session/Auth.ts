import type { SessionParts } from './parts'
import { createQuickLogin, type QuickLogin } from './quickLogin'
import { createRenewal, type Renewal } from './renewal'
import type { ServerSession } from './ServerSession'
import { createSignIn, type SignIn } from './signIn'
import { createLogout, type Logout } from './signOut'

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
export interface Auth extends SessionAccess, SignIn, QuickLogin, Renewal {
  logout: Logout
}

export function createAuth(parts: SessionParts): Auth {
  const { session } = parts
  const logout = createLogout(parts)
  const { signIn, enterAgain } = createSignIn(parts, logout)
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
    ...createRenewal(parts, enterAgain, quickLogin),
    logout,
  }
}
