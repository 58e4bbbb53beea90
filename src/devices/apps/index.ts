export { ALL_INTEGRATION_FORM_NAMES, INTEGRATIONS } from './integrations'
export { isFromPortal, isSetUp, oauthDomain, portalAddress } from './portal'
export { useConnectedApps } from './useConnectedApps'
