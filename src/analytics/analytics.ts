/*
 * Sends events, screens and users to the client that `startLogging` creates. Without a client, or
 * after an opt-out, calls are dropped and not kept for later. Server and site are read anew for
 * each event, so it carries the connection of that moment.
 */
import { formatUrl, kelvoraAPI, type UserRecord } from '@/api'
import { AppConfig, IS_DEV_MODE } from '@/config'
import { analytics, type AnalyticsClient, type AnalyticsProperties } from '@/platform/analytics'
import { device } from '@/platform/device'
import { kelvoraModule } from '@/platform/native-module'

/** Screens that report themselves, with properties. */
const SUPPRESSED_SCREENS = new Set(['ReportView', 'DashboardView', 'DashboardList', 'FormView'])

let client: AnalyticsClient | null = null
let hasOptedOut = false

const log = (text: string) => console.info(`[OSK-ANALYTICS]: ${text}`)
const serverName = () => formatUrl(kelvoraAPI.server) || 'Unknown'
const siteName = () => kelvoraAPI.site || 'Unknown'

/** Goes with every event. */
const getDefaultProperties = () => ({
  siteName: siteName(),
  serverName: serverName(),
  oskeryApp: {
    name: 'qpxApp',
    appGroup: 'kelvora',
    klVersion: 'Unknown',
    module: '',
    version: device.version,
    build: device.buildNumber,
    isGWT: false,
  },
})

/**
 * User 7 of rowing on club.com becomes "club.com/rowing~7", so equal numbers on two sites stay
 * apart. No user, or an id of 0, gives "Unknown".
 */
const getUserId = (user: Pick<UserRecord, 'id'> | null | undefined) =>
  `${serverName()}/${siteName()}~${user?.id || 'Unknown'}`

export const startLogging = () => {
  if (IS_DEV_MODE) return
  log('Starting Segment integration.')
  client = analytics.createClient(AppConfig.SEGMENT_CONFIG)
}

export const track = (name: string, properties: AnalyticsProperties = {}) => {
  if (!client || hasOptedOut) return
  // The defaults come last and win over properties of the same name.
  if (name) client.track(name, { ...properties, ...getDefaultProperties() })
  else log('Must supply a metric name.')
}

export const screen = (name: string, properties: AnalyticsProperties = {}) => {
  if (!client || hasOptedOut) return
  if (!name) log('No screen name supplied.')
  else if (!SUPPRESSED_SCREENS.has(name)) client.screen(name, { ...properties, ...getDefaultProperties() })
}

export const identify = (user: UserRecord, traits: AnalyticsProperties = {}) => {
  if (!client || hasOptedOut) return
  // The "@" makes the whole domain count, not just its ending. A user without an address is not
  // staff.
  const isStaff = AppConfig.STAFF_EMAIL_DOMAINS.some((domain) => (user.emailAddress ?? '').endsWith(`@${domain}`))
  // Here the caller's traits come last, so they can replace `isStaff`.
  client.identify(getUserId(user), { isStaff, ...traits })
}

/** Holds until the app is started again. */
export const setOptOut = (optOut: boolean) => {
  hasOptedOut = optOut
  kelvoraModule.setNativeOptOut(optOut)
}
