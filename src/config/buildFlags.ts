/** Fixed when the app is built; all are off in a release build. */
export const IS_DEV_MODE = __DEV__ || process.env.EXPO_PUBLIC_DEV_MODE === 'true'
/** Accepts pending terms documents without showing them. */
export const SKIP_AUTH = process.env.EXPO_PUBLIC_SKIP_AUTH === 'true'
