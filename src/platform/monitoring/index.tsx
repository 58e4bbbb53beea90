import {
  DatadogProvider,
  DatadogProviderConfiguration,
  DdSdkReactNative,
  TrackingConsent,
} from '@datadog/mobile-react-native'
import { DdRumReactNavigationTracking } from '@datadog/mobile-react-navigation'
import { useState } from 'react'

import type { Monitoring, MonitoringConfig } from './contract'

export * from './contract'

const configure = (config: MonitoringConfig) =>
  new DatadogProviderConfiguration(config.clientToken, config.environment, TrackingConsent.GRANTED, {
    site: config.site,
    logsConfiguration: {},
    rumConfiguration: {
      applicationId: config.applicationId,
      trackInteractions: config.trackInteractions,
      trackResources: config.trackResources,
      trackErrors: config.trackErrors,
      nativeCrashReportEnabled: config.nativeCrashReports,
    },
  })

let isOn = false

export const monitoring: Monitoring = {
  Provider({ config, children }) {
    const [configuration] = useState(() => {
      isOn = config.clientToken !== ''
      if (!isOn) console.info('Monitoring is off: this build has no key for it.')
      return isOn ? configure(config) : null
    })
    return configuration ? <DatadogProvider configuration={configuration}>{children}</DatadogProvider> : children
  },

  trackViews(navigation) {
    if (isOn) DdRumReactNavigationTracking.startTrackingViews(navigation.current)
  },

  setAttributes(attributes) {
    if (isOn) void DdSdkReactNative.addAttributes(attributes)
  },
}
