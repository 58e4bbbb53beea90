export { AppConfig } from './appConfig'
export { IS_DEV_MODE, IS_TEST_ENV, SKIP_AUTH } from './buildFlags'
export type { AppTheme } from './appTheme'
