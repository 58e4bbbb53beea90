import type { ApplicationDetails, DashboardRecord, TermsDocument } from '../../src/api/records.ts'
import { athleteProfile, bodyMeasurements, emergencyContacts } from './body.ts'
import { attendance, coachAssessment } from './coaching.ts'
import { competitionResult, travelCheck } from './competition.ts'
import { type DatabaseRow, exercises, exerciseRecords, venues, venueRecords } from './databases.ts'
import type { Form } from './formBuilder.ts'
import { type Group, northsideGroups, southsideGroups } from './groups.ts'
import { healthForms } from './health.ts'
import { type History, makeHistory } from './history.ts'
import { largeForms, largeGroups, largePeople, largeReports, makeLargeHistory } from './largeSite.ts'
import { illnessReport, injuryReport, physioNote, treatment } from './medical.ts'
import { northsidePeople, type Person, southsidePeople } from './people.ts'
import { type PerformanceStandard, performanceStandards } from './performanceStandards.ts'
import { type StoredReport, storedReports } from './reports.ts'
import { termsDocuments } from './terms.ts'
import { strengthSession, trainingSession } from './training.ts'
import { tokenForms } from './vendors.ts'
import { dailyWellness } from './wellness.ts'

/** How a site behaves. Tests change it, like its description, while the site runs. */
export interface SiteSettings {
  /** What "/api-version" answers: from "2024.15.1" on a single sign-on is completed the newer way. */
  apiVersion: string
  /** A session gets a new token after this many replies. */
  renewalInterval: number
  /** Days for which a device stays registered. */
  deviceDays: number
  /** The one-time code of everybody; while it is empty each code is random and shown in the log. */
  verificationCode: string
}

const settings: SiteSettings = { apiVersion: '2024.20.3', renewalInterval: 20, deviceDays: 90, verificationCode: '' }

export interface SiteData {
  host: string
  name: string
  description: ApplicationDetails
  settings: SiteSettings
  people: () => Person[]
  groups: () => Group[]
  forms: Form[]
  history: (people: readonly Person[], forms: readonly Form[], today: Date) => History
  databaseRecords: Record<number, DatabaseRow[]>
  dashboards: DashboardRecord[]
  performanceStandards: PerformanceStandard[]
  /** What its people have saved before they come here. */
  reports: readonly StoredReport[]
  termsDocuments: TermsDocument[]
  /** The colours of the app on this site. */
  theme: Record<string, unknown> | null
}

/** Links that lead into the app begin with this address: a development build's `EXPO_PUBLIC_SIGN_IN_ORIGIN`. */
export const SIGN_IN_ORIGIN = 'https://login.example.com'

/** Where vendors' apps are connected: the `integrationDomain` of a development build. */
export const PORTAL_HOST = 'connect.example.com'

/** Other hosts that the app asks or links to. For them this server has one plain page each. */
export const otherHosts: Record<string, string> = {
  'www.example.com': 'The maker’s public pages',
  'help.example.com': 'The maker’s help pages',
  [new URL(SIGN_IN_ORIGIN).host]: 'The app',
  [PORTAL_HOST]: 'The portal for vendors’ apps',
}

export const sites: SiteData[] = [
  {
    host: 'demo.example.com',
    name: 'northside',
    settings,
    description: {
      applicationName: 'Northside Performance Centre',
      buildNumber: '2024.20.3',
      terms: '',
      timezoneOffset: 0,
      preferredDateFormat: 'dd/MM/yyyy',
      samlConfigAvailable: true,
      ssoOrgName: 'Northside Staff Login',
      oAuthAvailable: true,
      oAuthOrgName: 'Sport Passport',
      links: {},
      headerImageUrl: '',
    },
    people: northsidePeople,
    groups: northsideGroups,
    forms: [
      dailyWellness,
      trainingSession,
      strengthSession,
      injuryReport,
      treatment,
      physioNote,
      illnessReport,
      competitionResult,
      bodyMeasurements,
      coachAssessment,
      travelCheck,
      attendance,
      athleteProfile,
      emergencyContacts,
      ...tokenForms,
      venues,
      exercises,
      ...healthForms,
    ],
    history: makeHistory,
    databaseRecords: { [venues.schema.id]: venueRecords, [exercises.schema.id]: exerciseRecords },
    dashboards: [
      { id: 401, name: 'Squad Readiness~~~Monitoring' },
      { id: 402, name: 'My Season~~~Monitoring' },
      { id: 403, name: 'Medal Table' },
    ],
    performanceStandards,
    reports: storedReports,
    termsDocuments,
    theme: { background: '#0B1F33FF', brand: '#1F9EB5FF', enableDarkTheme: true },
  },
  {
    host: 'other.example.com',
    name: 'southside',
    // An older server: one group tree in one reply, and the older single sign-on.
    settings: { ...settings, apiVersion: '2023.4.1' },
    description: {
      applicationName: 'Southside Rowing Club',
      buildNumber: '2023.4.1',
      terms: '',
      // Its clock isn't that of its people's devices, so its times are others.
      timezoneOffset: 5 * 3_600_000,
      preferredDateFormat: 'MM/dd/yyyy',
      links: {},
      headerImageUrl: '',
    },
    people: southsidePeople,
    groups: southsideGroups,
    forms: [dailyWellness, trainingSession],
    history: makeHistory,
    databaseRecords: {},
    dashboards: [],
    performanceStandards: [],
    reports: [],
    termsDocuments: [],
    theme: null,
  },
  {
    host: 'large.example.com',
    name: 'eastside',
    settings,
    description: {
      applicationName: 'Eastside Sports Federation',
      buildNumber: '2024.20.3',
      terms: '',
      timezoneOffset: 0,
      preferredDateFormat: 'dd/MM/yyyy',
      links: {},
      headerImageUrl: '',
    },
    people: largePeople,
    groups: largeGroups,
    forms: largeForms,
    history: makeLargeHistory,
    databaseRecords: {},
    dashboards: [],
    performanceStandards: [],
    reports: largeReports,
    termsDocuments: [],
    theme: null,
  },
]
