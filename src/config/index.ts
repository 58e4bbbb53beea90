export { AppConfig } from './appConfig'
export { IS_DEV_MODE, SKIP_AUTH } from './buildFlags'
export type { AppTheme } from './appTheme'
