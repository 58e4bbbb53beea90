/**
 * The settings that a build takes from its environment; .env.example says what each is for.
 * The bundler puts the values in the place of `process.env.NAME`, so they are always written out in full.
 */
declare namespace NodeJS {
  interface ProcessEnv {
    EXPO_PUBLIC_DEV_MODE?: string
    EXPO_PUBLIC_SKIP_AUTH?: string
    EXPO_PUBLIC_COMPONENT_GALLERY?: string
    EXPO_PUBLIC_HOST_MAP?: string
    EXPO_PUBLIC_LOGIN_HELP_URL?: string
    EXPO_PUBLIC_KIOSK_HELP_URL?: string
    EXPO_PUBLIC_ATHLETE_HELP_URL?: string
    EXPO_PUBLIC_HELP_URL?: string
    EXPO_PUBLIC_PRIVACY_POLICY_URL?: string
    EXPO_PUBLIC_TERMS_URL?: string
    EXPO_PUBLIC_FEEDBACK_URL?: string
    EXPO_PUBLIC_CONNECTIVITY_CHECK_ORIGIN?: string
    EXPO_PUBLIC_INTEGRATION_DOMAIN?: string
    EXPO_PUBLIC_INTEGRATION_SITES?: string
    EXPO_PUBLIC_SIGN_IN_ORIGIN?: string
    EXPO_PUBLIC_IDENTITY_SERVICE_HOSTS?: string
    EXPO_PUBLIC_ACCESS_GROUP?: string
    EXPO_PUBLIC_GWT_PERMUTATION?: string
    EXPO_PUBLIC_MIGRATION_SALT?: string
    EXPO_PUBLIC_STAFF_EMAIL_DOMAINS?: string
    EXPO_PUBLIC_SEGMENT_WRITE_KEY?: string
    EXPO_PUBLIC_LAUNCHDARKLY_KEY_DEV?: string
    EXPO_PUBLIC_LAUNCHDARKLY_KEY_PROD?: string
    EXPO_PUBLIC_DATADOG_CLIENT_TOKEN?: string
    EXPO_PUBLIC_DATADOG_APPLICATION_ID?: string
  }
}
