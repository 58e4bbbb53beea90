/*
 * Wraps the app in monitoring, which in development mode gets blank credentials and tracks no
 * interactions, resources or errors.
 */
import { type PropsWithChildren, useState } from 'react'

import { AppConfig, IS_DEV_MODE } from '@/config'
import { monitoring, type MonitoringConfig } from '@/platform/monitoring'

const getDatadogConfig = (): MonitoringConfig => ({
  clientToken: IS_DEV_MODE ? '' : AppConfig.DATADOG_CLIENT_TOKEN,
  environment: IS_DEV_MODE ? 'development' : 'production',
  applicationId: IS_DEV_MODE ? '' : AppConfig.DATADOG_APPLICATION_ID,
  trackInteractions: !IS_DEV_MODE,
  trackResources: !IS_DEV_MODE,
  trackErrors: !IS_DEV_MODE,
  site: 'EU1',
  nativeCrashReports: true,
})

export const MonitoringProvider = ({ children }: PropsWithChildren) => {
  // Passing the function itself builds the configuration on the first render only, and later
  // renders reuse that object.
  const [config] = useState(getDatadogConfig)
  return <monitoring.Provider config={config}>{children}</monitoring.Provider>
}
