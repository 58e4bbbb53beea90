import { type FailureNames, isNamed } from '@/api'
import { i18n, type TranslationKey } from '@/i18n'

type Keys = Readonly<Record<string, TranslationKey>>

/** By type and subtype. `other` stands for every further subtype, and for none. */
const KEYS: Readonly<Record<string, Keys & { other: TranslationKey }>> = {
  KelvoraException: {
    NoSuchApplicationException: 'errors.url-not-found',
    NoApplicationInSessionException: 'errors.session-expired',
    NotLoggedInException: 'screens.form.error-session',
    InactiveAccountException: 'errors.inactive-account',
    PasswordLoginProhibitedException: 'errors.sso-required',
    IncorrectUsernamePasswordException: 'errors.login',
    TooManyFailedLoginAttemptsException: 'errors.too-many-failed-attempts',
    IncorrectDeviceIdOrTokenException: 'errors.incorrect-device-id-or-token',
    MagicLinkTokenInvalidException: 'errors.magic-link-invalid',
    MagicLinkTokenExpiredException: 'errors.magic-link-expired',
    DeviceTokenExpiredException: 'errors.device-token-expired',
    LoginException: 'errors.login',
    UnauthorizedAccessException: 'errors.no-access',
    NotOkayResponse: 'errors.unknown',
    other: 'errors.unknown',
  },
  NetworkException: { other: 'errors.network' },
  UnknownError: { other: 'errors.unknown' },
  NoResponse: {
    KelvoraSiteURLNotFoundException: 'errors.url-not-found',
    AppTransportSecurityPolicyException: 'errors.not-https',
    RequestTimeoutException: 'errors.timed-out',
    other: 'errors.no-response',
  },
  NotOkayResponse: { TemporaryOutageException: 'errors.site-down', other: 'errors.not-okay-response' },
  AppException: {
    NoPermissionsException: 'errors.no-permissions',
    StorageException: 'errors.device-full',
    EntryGoneException: 'screens.form.entry-gone.title',
    ReportGoneException: 'screens.report-view.gone',
    other: 'errors.unknown',
  },
} satisfies { [Type in keyof FailureNames]: Record<FailureNames[Type] | 'other', TranslationKey> }

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

function read(failure: unknown) {
  const { type, subType, message }: { type?: unknown; subType?: unknown; message?: unknown } = Object(failure)
  return { type: textOf(type), subType: textOf(subType), message: textOf(message) }
}

/**
 * The one text for the user about a failure of the server or of a sign-in. Whatever was thrown has a text; `unknown` is
 * for those that nothing else is known of, where a restart would cost what was typed.
 */
export function getTranslatedErrorMessage(failure: unknown, unknown: TranslationKey = 'errors.unknown'): string {
  const { type, subType, message } = read(failure)
  const keys = Object.hasOwn(KEYS, type) ? KEYS[type] : undefined
  const key = (keys && Object.hasOwn(keys, subType) ? keys[subType] : keys?.other) ?? 'errors.unknown'
  if (type === 'KelvoraException') {
    if (isNamed(failure, 'LoginException') && message) return message
    if (isNamed(failure, 'NoSuchApplicationException')) return `${i18n.t(key)} (${message})`
  }
  return i18n.t(key === 'errors.unknown' ? unknown : key, { daysUntilExpiry: message.match(/\d+/)?.[0] ?? 30 })
}

/** As `getTranslatedErrorMessage`, for somebody who hasn't typed the password that was refused: the device keeps it. */
export const textOfStoredRefusal = (failure: unknown, screen: 'pin' | 'last-login') =>
  isNamed(failure, 'IncorrectUsernamePasswordException')
    ? i18n.t(`screens.${screen}.invalid-login`)
    : getTranslatedErrorMessage(failure)
