import { createEntrance } from './entrance'
import type { SessionParts } from './SessionParts'
import { createQuickLogin } from './quickLogin'
import { createRenewal } from './renewal'
import { createSignIn } from './signIn'
import { createSignOut } from './signOut'

/** Everything that signs users in and out, and the server's session that it leads to. */
export type Auth = ReturnType<typeof createAuth>

export function createAuth(parts: SessionParts) {
  const { offline, session } = parts
  const signOut = createSignOut(parts)
  const { signIn, remember, renew } = createSignIn(parts, createEntrance(parts, signOut))
  const quickLogin = createQuickLogin(parts, signIn, remember)

  return {
    get isAuthed() {
      return session.isAuthed
    },
    /** Somebody is at work, with or without a session on the server. */
    get isSignedIn() {
      return !session.isUnattended && (session.isAuthed || offline.isAuthedOffline)
    },
    /** The server is asked to let somebody in, or still wants something of them. */
    get isSigningIn() {
      return session.isAttempted || (session.loginActions !== null && !session.isAuthed && !offline.isAuthedOffline)
    },
    get loginActions() {
      return session.loginActions
    },
    /** What the site of whoever is at work says of itself. */
    get applicationDetails() {
      return session.applicationDetails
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
    ...createRenewal(parts, renew, signOut),
  }
}
