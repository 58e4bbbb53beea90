import type { AppTheme } from './appTheme'

const signInOrigin = process.env.EXPO_PUBLIC_SIGN_IN_ORIGIN ?? 'https://login.example.com'
const identityServiceHosts = (
  process.env.EXPO_PUBLIC_IDENTITY_SERVICE_HOSTS ?? 'id.example.com,id-tenant.example.com'
).split(',')
const integrationSites = (process.env.EXPO_PUBLIC_INTEGRATION_SITES ?? '').split(',').filter(Boolean)

const DEFAULT_THEME: AppTheme = {
  background: '#000000',
  brand: '#0A8560',
  enableDarkTheme: true,
  headerBackgroundImage: null,
  logo: '',
}

export const AppConfig = {
  /** The root component's registered name. */
  name: 'QPXApp',
  displayName: 'Varnholt QPX',
  /** Follows the browser's own name in every web page that the app shows. */
  USER_AGENT_ADDITION: 'VarnholtQPX',
  loginHelpUrl: process.env.EXPO_PUBLIC_LOGIN_HELP_URL ?? 'https://help.example.com/signing-in',
  kioskHelpUrl: process.env.EXPO_PUBLIC_KIOSK_HELP_URL ?? 'https://help.example.com/kiosk',
  athleteHelpUrl: process.env.EXPO_PUBLIC_ATHLETE_HELP_URL ?? 'https://help.example.com/moving',
  helpUrl: process.env.EXPO_PUBLIC_HELP_URL ?? 'https://help.example.com',
  privacyPolicy: process.env.EXPO_PUBLIC_PRIVACY_POLICY_URL ?? 'https://www.example.com/privacy',
  termsConditions: process.env.EXPO_PUBLIC_TERMS_URL ?? 'https://www.example.com/terms',
  feedbackUrl: process.env.EXPO_PUBLIC_FEEDBACK_URL ?? 'https://www.example.com/feedback',
  /** The server whose first page answers with status 200 whenever the internet can be reached. */
  connectivityCheckOrigin: process.env.EXPO_PUBLIC_CONNECTIVITY_CHECK_ORIGIN ?? 'https://www.example.com',
  /** Where apps of other vendors are connected, unless the current server stands in the next list. */
  integrationDomain: process.env.EXPO_PUBLIC_INTEGRATION_DOMAIN ?? 'https://connect.example.com',
  ZuveraduVuvadOAuthDomains: integrationSites.map((siteUrl) => ({
    siteUrl,
    oauthDomain: `${siteUrl}/integrations/oauthportal`,
  })),
  /** The authenticator app that people without one are led to. */
  authenticatorPages: {
    appStore: 'itms-apps://apps.apple.com/app/id388497605',
    playStore: 'https://play.google.com/store/apps/details?id=com.google.android.apps.authenticator2',
  },
  DEFAULT_THEME,
  DEFAULT_LOCALE: 'en-US',
  DEFAULT_LANGUAGE: 'en',
  /** Also the prefix of the links that open the app from the web. */
  OAUTH_LINK_PREFIX: `${signInOrigin}/`,
  /** Hosts of the maker's own identity service, which some sites sign their users in with. */
  IDENTITY_SERVICE_HOSTS: identityServiceHosts,
  CUSTOM_URL_SCHEME: 'kelvora://',
  /** Begins the names of all entries in the credential store. */
  APP_NAME: 'kelvora',
  /** The credential group shared with the maker's former apps. */
  ACCESS_GROUP: process.env.EXPO_PUBLIC_ACCESS_GROUP ?? 'TEAMID.com.example.shared',
  /** Tells the server which compiled client is speaking: 32 upper-case hexadecimal digits. */
  GWT_PERMUTATION: process.env.EXPO_PUBLIC_GWT_PERMUTATION ?? '00000000000000000000000000000000',
  /** Goes with the PIN that locks what the former mobile app hands over. */
  MIGRATION_SALT: process.env.EXPO_PUBLIC_MIGRATION_SALT ?? 'developmentkey',
  SEGMENT_CONFIG: {
    writeKey: process.env.EXPO_PUBLIC_SEGMENT_WRITE_KEY ?? '',
    trackAppLifecycleEvents: true,
    trackDeepLinks: true,
    debug: false,
  },
  /** Whose addresses mark the maker's own people in the analytics. */
  STAFF_EMAIL_DOMAINS: (process.env.EXPO_PUBLIC_STAFF_EMAIL_DOMAINS ?? '').split(',').filter(Boolean),
  LAUNCHDARKLY_KEY_DEV: process.env.EXPO_PUBLIC_LAUNCHDARKLY_KEY_DEV ?? '',
  LAUNCHDARKLY_KEY_PROD: process.env.EXPO_PUBLIC_LAUNCHDARKLY_KEY_PROD ?? '',
  DATADOG_CLIENT_TOKEN: process.env.EXPO_PUBLIC_DATADOG_CLIENT_TOKEN ?? '',
  DATADOG_APPLICATION_ID: process.env.EXPO_PUBLIC_DATADOG_APPLICATION_ID ?? '',
} as const
