export { AppConfig } from './appConfig'
export { IS_DEV_MODE, IS_TEST_ENV, SHOW_COMPONENT_GALLERY, SKIP_AUTH } from './buildFlags'
export type { AppTheme } from './appTheme'
