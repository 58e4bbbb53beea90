export { CurrentStorage } from './CurrentStorage'
export type * from './records'
export { accountStorage, defaultStorage, isFirstStart, type SecureStorage } from './SecureStorage'
export {
  findUnfinishedForms,
  isUnfinishedKey,
  OPENING,
  postponeUnfinished,
  type UnfinishedKey,
} from './unfinishedForms'
export { StorageProvider, useSecureStorage } from './StorageProvider'
