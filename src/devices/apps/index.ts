export { INTEGRATIONS } from './integrations'
export { isFromPortal, isSetUp, oauthDomain, portalAddress } from './portal'
export { useConnectedApps } from './useConnectedApps'
