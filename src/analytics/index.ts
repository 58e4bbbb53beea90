export { identify, screen, setOptOut, startLogging, track } from './analytics'
export { closeFlags, FlagsProvider, ldIdentify, useIsFeatureEnabled } from './flags'
export { MonitoringProvider } from './monitoring'
