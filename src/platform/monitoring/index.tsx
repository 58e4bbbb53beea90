import {
  DatadogProvider,
  DatadogProviderConfiguration,
  DdRum,
  DdSdkReactNative,
  ErrorSource,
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
      // A control's label holds what somebody answered: "Pregnant, selected". So a tap is named after its kind of view,
      // and after no attribute either: test ids hold names of fields.
      useAccessibilityLabel: false,
      // A failure's own members would go along, with the server's whole answer among them.
      errorEventMapper(event) {
        const { '_dd.error.raw': _, ...context } = { '_dd.error.raw': null, ...event.context }
        return { ...event, context }
      },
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

  reportError(error) {
    const { message, stack = '' } = error instanceof Error ? error : new Error(String(error))
    if (isOn) void DdRum.addError(message, ErrorSource.SOURCE, stack)
  },
}
