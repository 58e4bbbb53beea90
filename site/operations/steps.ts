/*
 * Takes a person through the steps left after signing in: accepting terms, setting up or passing a
 * second factor, and replacing an expired password. A finished step is removed from the session's
 * pending list, and what should hold at the next sign-in is written to the person as well.
 * One-time tokens join the requests: verifyMFA hands one out that finalizeMfaSetup asks for, and
 * the password step brings its own.
 */
import { HierarchyOfTrust } from '../../src/api/enumerations.ts'
import type { LoginAction, PhoneRecord } from '../../src/api/records.ts'
import { passwordPolicy, unmetConditions } from '../data/passwordPolicy.ts'
import { loginException, noAccess, RpcException } from '../refusals.ts'
import type { Operations, SignedInCall } from './call.ts'
import { checkSite, loginResult } from './signIn.ts'

/**
 * Removes every step of the type. That suits steps that occur once; terms can be pending several
 * times, so acceptTermsDocument filters by document instead.
 */
const finishStep = ({ session }: SignedInCall, type: LoginAction['type']) => {
  session.pending = session.pending.filter((step) => step.type !== type)
}

/**
 * Turns a number from a request into a known channel or refuses it. The comparison with undefined,
 * rather than a test for truth, would let a channel numbered 0 through.
 */
const requireChannel = (channel: number): HierarchyOfTrust => {
  const known = [HierarchyOfTrust.EMAIL, HierarchyOfTrust.SMS, HierarchyOfTrust.APP].find((value) => value === channel)
  if (known === undefined) throw new RpcException('IllegalArgumentException', `There is no channel ${channel}`)
  return known
}

/** Leaves what people need to recognise what they gave. */
const mask = (text: string) => text.replaceAll(/(?<=[^@.])[^@.](?=.{4})/g, '*')

/**
 * mfaSetupUpdateCredentials writes the same type for a new mobile number, so the two have to
 * change together.
 */
const isMobile = ({ type }: PhoneRecord) => type === 1

/** What a person may do while steps of the sign-in are left: take them, or leave. */
export const stepOperations: Operations = {
  // Newer servers let the app put the result together by itself.
  'user/completeSSOLogin': (call) => {
    const { organisation, person, session } = call
    if (organisation.settings.apiVersion >= '2024.15.1')
      throw new RpcException('Exception', 'unregistered server error type')
    checkSite(call)
    return loginResult(person, session.pending)
  },

  'user/getLoginActions': ({ session }) => session.pending,

  'termsdocument/getById': ({ organisation, args }) =>
    organisation.data.termsDocuments.find(({ id }) => id === args.number('id')) ?? null,

  'user/acceptTermsDocument': ({ session, person, args }) => {
    // The username may be left out, but if it is sent it must be the caller's own.
    if (args.has('username') && args.text('username') !== person.user.username) throw noAccess('terms of others')
    const accepted = args.number('documentId')
    // Both lists have to change: the person's decides the steps of the next sign-in, the session's
    // those of this one. With documents 3 and 7 pending, accepting 3 leaves the step for 7 in
    // place.
    person.pendingTerms = person.pendingTerms.filter((id) => id !== accepted)
    session.pending = session.pending.filter(
      (step) => step.type !== 'termsdocumentloginaction' || step.value.documentId !== accepted,
    )
    return null
  },

  'user/getLeastStrictAvailableMfaCommPreference': () => HierarchyOfTrust.EMAIL,

  'user/selectMfaSetupCommunicationChannel': ({ args }) => {
    // Only checks that the channel exists; nothing is stored, and finalizeMfaSetup is sent the
    // choice again.
    requireChannel(args.number('channel'))
    return null
  },

  'user/getMultiFactorKeyForCurrentUser': () => 'JBSWY3DPEHPK3PXP',

  'user/getUsersObfuscatedEmailAndPhoneNumber': ({ person: { user } }) => {
    // Masking keeps the first character and the last four: country code 12, prefix 34 and number
    // 567890 become "1*****7890". In an email address, "@", dots and the character after each of
    // them stay readable too.
    const phone = user.phoneNumbers?.find(isMobile)
    return {
      email: mask(user.emailAddress ?? ''),
      number: phone ? mask(phone.countryCode + phone.prefix + phone.number) : '',
    }
  },

  'user/mfaSetupUpdateCredentials': ({ args, person: { user } }) => {
    if (args.has('emailAddress')) user.emailAddress = args.text('emailAddress')
    if (args.has('number')) {
      const { countryCode, prefix, number } = args.record('number')
      const mobile = { type: 1, countryCode: String(countryCode), prefix: String(prefix), number: String(number) }
      // The new number replaces any earlier mobile numbers and goes first, while phones of other
      // types are kept.
      user.phoneNumbers = [mobile, ...(user.phoneNumbers ?? []).filter((phone) => !isMobile(phone))]
    }
    return true
  },

  'user/initiateMultiFactorAuthentication': ({ organisation, person, log }) => {
    log(`Code for ${person.user.username}: ${organisation.accounts.newCode(person)}`)
    return null
  },

  'user/verifyMFA': (call) => {
    const { organisation, args, person } = call
    // A wrong code gets an empty answer rather than an exception, and the step stays pending.
    // During setup there is no step of the type below, so finishStep changes nothing and the token
    // is what counts.
    if (!organisation.accounts.takeCode(person, args.code('verificationCode'))) return ''
    finishStep(call, 'multifactorauthenticationloginaction')
    return organisation.accounts.giveOneTimeToken(person)
  },

  'user/getBackupCodesDuringSetup': ({ organisation, person }) => [...organisation.accounts.backupCodesOf(person)],

  'user/finalizeMfaSetup': (call) => {
    const { organisation, args, person } = call
    // The channel is checked before the token is taken, so an unknown channel doesn't use the
    // token up.
    const preference = requireChannel(args.number('preference'))
    // The token must have been given to this very person; one that belongs to somebody else is
    // refused like an old one.
    if (organisation.accounts.takeOneTimeToken(args.text('token')) !== person)
      throw loginException('The code is too old')
    // This replaces "set up", so the next sign-in asks for a code instead of the setup.
    person.secondFactor = preference
    finishStep(call, 'mfasetuploginaction')
    return null
  },

  'user/getPasswordPolicyForUser': () => passwordPolicy,

  'user/serverSidePasswordValidation': ({ args, person }) => unmetConditions(args.text('candidate'), person.password),

  'user/resetPasswordForUser': (call) => {
    const { organisation, args, person } = call
    if (args.text('email') !== person.user.emailAddress) throw noAccess('passwords of others')
    const password = args.text('password')
    // The current password goes in as well, so the conditions can compare the new one with it.
    // Unmet conditions are returned as a list, and null means the password was changed.
    const unmet = unmetConditions(password, person.password)
    // The token stays good until a password has been accepted.
    if (unmet.length > 0) return unmet
    if (organisation.accounts.takeOneTimeToken(args.text('token')) !== person)
      throw loginException('The link is too old')
    person.password = password
    // Clearing the flag keeps the next sign-in from asking again; finishStep takes the step out of
    // the present session.
    person.passwordExpired = false
    finishStep(call, 'passwordexpiryloginaction')
    return null
  },

  // Someone who gives up half-way leaves no push token behind.
  'snsappendpoint/deregisterDevice': () => null,
}
