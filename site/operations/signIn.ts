/*
 * Proves who somebody is, by password, link, device or OAuth code, and starts their session. Each
 * way in first checks that the app means this site, then finds the person and ends in
 * startSession, which also works out the steps still to be taken. Those steps are kept in the
 * session as pending, and the reply lists them. The other operations tell the app which way to
 * sign in, whether it is signed in, and end the session.
 */
import { HierarchyOfTrust } from '../../src/api/enumerations.ts'
import type { LoginAction, LoginResult } from '../../src/api/records.ts'
import { passwordPolicy } from '../data/passwordPolicy.ts'
import type { Person } from '../data/people.ts'
import { SIGN_IN_ORIGIN } from '../data/sites.ts'
import type { Organisation } from '../organisation.ts'
import { loginException, noAccess } from '../refusals.ts'
import type { Call, OpenOperations } from './call.ts'

/**
 * Lists one step for each document still to be accepted, then the second factor, then an expired
 * password. Two documents, a channel and an expired password make four steps. For an expired
 * password each call hands out a token, so it is called once per session.
 */
const pendingSteps = (organisation: Organisation, person: Person): LoginAction[] => {
  const steps: LoginAction[] = person.pendingTerms.map((documentId) => ({
    type: 'termsdocumentloginaction',
    value: { documentId, username: person.user.username },
  }))
  // secondFactor has three kinds of value: undefined for none, "set up" for one yet to be chosen,
  // and otherwise the channel that codes go through.
  if (person.secondFactor === 'set up') steps.push({ type: 'mfasetuploginaction', value: {} })
  else if (person.secondFactor !== undefined) {
    steps.push({ type: 'multifactorauthenticationloginaction', value: { channel: person.secondFactor } })
  }
  if (person.passwordExpired) {
    // resetPasswordForUser takes this token back when the new password is set.
    const resetPasswordToken = organisation.accounts.giveOneTimeToken(person)
    steps.push({ type: 'passwordexpiryloginaction', value: { policy: passwordPolicy, resetPasswordToken } })
  }
  return steps
}

/**
 * The steps are passed in rather than worked out here, so that a later request can send what is
 * left of them without giving out new tokens.
 */
export const loginResult = (person: Person, loginActions: LoginAction[]): LoginResult => ({
  user: person.user,
  permissions: person.permissions,
  loginActions,
  isAthlete: person.role === 'athlete',
  isCoach: person.role === 'coach',
  isAdmin: person.role === 'administrator',
  restrictionPolicyIds: person.restrictionPolicyIds,
  applicationId: 1,
})

/** Starts a session for a person whose identity is proven, with the steps that are still to be taken. */
export const startSession = (call: Pick<Call, 'organisation' | 'session' | 'log'>, person: Person): LoginResult => {
  const { organisation } = call
  // The session is set on the call itself, which is how whoever made the call learns of it.
  call.session = organisation.sessions.start(person, pendingSteps(organisation, person))
  // With an app as second factor, the code is ready at once; for other channels one is made when
  // initiateMultiFactorAuthentication is called.
  if (person.secondFactor === HierarchyOfTrust.APP)
    call.log(`Code for ${person.user.username}: ${organisation.accounts.newCode(person)}`)
  return loginResult(person, call.session.pending)
}

/**
 * Comes first in each sign-in, so that a request for the wrong site is refused before a password
 * is tried or a state or token used up.
 */
export const checkSite = ({ organisation, args }: Pick<Call, 'organisation' | 'args'>) => {
  const { appName } = args.record('loginProperties')
  if (appName !== organisation.name) throw loginException(`There is no site "${String(appName)}" on this server`)
}

const singleSignOnAddress = ({ host, name }: Organisation) => `https://${host}/${name}/SAMLsso/loginbysso?appType=main`

export const signInOperations: OpenOperations = {
  'user/loginUser': (call) => {
    checkSite(call)
    const { organisation, args } = call
    // startSession doesn't check the person it gets, so byPassword, byLink and byDevice have to
    // throw when they find nobody.
    return startSession(call, organisation.accounts.byPassword(args.text('username'), args.text('password')))
  },

  'user/loginUserAndRegisterIfNecessary': (call) => {
    checkSite(call)
    return startSession(call, call.organisation.accounts.byLink(call.args.text('token')))
  },

  'user/persistentUserLogin': (call) => {
    checkSite(call)
    const { organisation, args } = call
    return startSession(call, organisation.accounts.byDevice(args.text('deviceId'), args.text('deviceToken')))
  },

  'user/checkLoginType': ({ organisation, args }) => ({
    type: organisation.accounts.find(args.text('username'))?.singleSignOnOnly
      ? 'ssologinpagetype'
      : 'passwordloginpagetype',
  }),

  'user/getSsoProviderRedirects': ({ organisation }) => ({
    [organisation.description.ssoOrgName ?? 'Club Login']: singleSignOnAddress(organisation),
  }),

  'user/isLoggedIn': ({ session }) => (session ? { user: session.person.user } : null),

  'user/logout': (call) => {
    // Signing out without a session is no error. The session is ended in the organisation before
    // the call lets go of it, as clearing the call alone would leave it running there.
    if (call.session) call.organisation.sessions.end(call.session)
    call.session = undefined
    return null
  },

  'user/generateOAuthRedirectLink': ({ organisation: { host, name, accounts }, args }) => {
    const redirect = args.text('redirectUrl')
    // Codes go to the app and to nobody else.
    if (redirect !== `${SIGN_IN_ORIGIN}/oauth/${host}/${name}`) throw noAccess(redirect)
    // oauthLoginUser takes this state back, which ties the code that arrives to a sign-in begun
    // here.
    const query = new URLSearchParams({ client_id: 'kelvora', redirect, state: accounts.newState() })
    return `https://${host}/${name}/oauth/authorize?${query}`
  },

  'user/oauthLoginUser': (call) => {
    checkSite(call)
    const { organisation, args } = call
    // The state is taken first, and the code only if the state was good, so a wrong state doesn't
    // use up a code. Either failure ends in the same message.
    const person = organisation.accounts.takeState(args.text('state'))
      ? organisation.accounts.takeOneTimeToken(args.text('code'))
      : undefined
    if (!person) throw loginException('The sign-in has expired. Please start again')
    return startSession(call, person)
  },

  // Whether the address is known stays between the person and their mailbox.
  'user/sendPassword': ({ organisation, args, log }) => {
    const person = organisation.accounts.find(args.text('email'))
    if (person) log(`Password reset sent to ${person.user.username}`)
    return null
  },
}
