import { HEALTHKIT_FORMS, type HealthKitForm, type TokenForm } from '@/forms/engine'
import type { ConnectedVendor } from '@/navigation'

interface Integration {
  /** As users know it. */
  integrationName: string
  /** The server's forms that hold what comes from there: entries, or the tokens of the connection. */
  formNames: readonly HealthKitForm[] | readonly [TokenForm]
  formType: 'event' | 'profile'
  /** The fields of the profile form that hold the tokens. */
  fieldName?: readonly string[]
  /** What the portal that connects the apps calls it, and what it answers once it is connected. */
  vendorProvider?: string
  authoriseResponse?: string
}

/** The apps and services whose data the server, or for Apple Health this app, takes over. */
export const INTEGRATIONS = {
  AppleHealthKit: { integrationName: 'Apple Health', formNames: HEALTHKIT_FORMS, formType: 'event' },
  OuraRing: {
    integrationName: 'Oura Ring',
    formNames: ['Oura V2 Refresh Token'],
    formType: 'profile',
    fieldName: ['Refresh Token'],
    vendorProvider: 'OuraV2',
    authoriseResponse: 'oura v2',
  },
  GarminConnect: {
    integrationName: 'Garmin Connect',
    formNames: ['Garmin Athlete Token Info'],
    formType: 'profile',
    fieldName: ['Access Token', 'Access Token Secret'],
    vendorProvider: 'GarminHealth',
    authoriseResponse: 'garmin',
  },
  Polar: {
    integrationName: 'Polar',
    formNames: ['Polar Access Token'],
    formType: 'profile',
    fieldName: ['Access Token'],
    vendorProvider: 'Polar',
    authoriseResponse: 'polar',
  },
} as const satisfies Record<ConnectedVendor | 'AppleHealthKit', Integration>
