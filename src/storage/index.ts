export { CurrentStorage } from './CurrentStorage'
export type * from './records'
export { accountStorage, defaultStorage, isFirstStart, type SecureStorage } from './SecureStorage'
export { StorageProvider, useSecureStorage } from './StorageProvider'
