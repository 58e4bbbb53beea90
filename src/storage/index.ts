export { CurrentStorage, type OpenSettings } from './CurrentStorage'
export type * from './records'
export { accountStorage, defaultStorage, type SecureStorage } from './SecureStorage'
export { StorageProvider, useSecureStorage } from './StorageProvider'
