import type { ApplicationDetails } from '../../src/api/records.ts'
import type { Form } from './formBuilder.ts'
import { type Group, northsideGroups, southsideGroups } from './groups.ts'
import { northsidePeople, type Person, southsidePeople } from './people.ts'
import { strengthSession, trainingSession } from './training.ts'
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
    forms: [dailyWellness, trainingSession, strengthSession],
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
      timezoneOffset: 0,
      preferredDateFormat: 'MM/dd/yyyy',
      links: {},
      headerImageUrl: '',
    },
    people: southsidePeople,
    groups: southsideGroups,
    forms: [dailyWellness, trainingSession],
  },
]
