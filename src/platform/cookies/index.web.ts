export * from './contract'
export { cookies } from './browserCookies'
