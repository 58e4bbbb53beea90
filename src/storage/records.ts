import {
  type ApplicationDetails,
  type DatabaseRecord,
  type FormSchema,
  type FormType,
  type GroupAthlete,
  type GroupRecord,
  isRecord,
  type LoginResult,
  type UserRecord,
} from '@/api'
import type { AppTheme } from '@/config'
import type { AnsweredField, EventSnapshot, FormerAnswer } from '@/forms/engine'

import {
  each,
  flag,
  list,
  type Members,
  type MembersIfAny,
  number,
  oneOf,
  or,
  orNull,
  partly,
  record,
  type Shaped,
  text,
  whole,
} from './shapes'

/** The records that the device keeps, by the shapes that they are read in. */

/** "session" is an account that is not remembered. */
const accountType = oneOf('password', 'session', 'pinLogin', 'biometricLogin', 'SSO', 'oAuth', 'persistent')
export type AccountType = Shaped<typeof accountType>

const savedAccount = record(
  {
    id: number,
    /** "https://", host, "/", site. */
    url: text,
    username: or(text, ''),
    type: or(accountType, 'password'),
    active: or(flag, false),
  },
  {
    applicationName: text,
    /** The server's build number. */
    kelvoraVersion: text,
    terms: text,
    /** Milliseconds between the device's time and the server's. */
    timezoneOffset: number,
    preferredDateFormat: text,
    /** All that its site says of itself. Without a connection nobody else does. */
    site: whole<ApplicationDetails>(),
    pinEnabled: flag,
    biometricEnabled: flag,
    theme: whole<AppTheme>(),
  },
)
export type SavedAccount = Shaped<typeof savedAccount>

/** Whose an account is, with all that the device keeps of it. */
const accountOwner = record({
  accountId: number,
  url: text,
  /** The server's. */
  userId: number,
  /** What they signed in by last, and what the server calls them. */
  names: or(list(text), []),
})

/** What a saved account has in the system's credential store, beside its secret. */
export const storedCredentials = record(
  { url: or(text, ''), username: or(text, '') },
  {
    sessionToken: text,
    persistentToken: text,
    pinCode: text,
    /** In a row. */
    wrongPins: number,
    /** When the last of them was entered. */
    lastWrongPin: number,
    /** The stored password must not be used without asking the person. */
    passwordRequired: flag,
    suppliedDeviceId: text,
    /** Of the link by which its user came, who may know no password. */
    linkToken: text,
  },
)

export type ProfileCredentials = Shaped<typeof storedCredentials> & {
  /** A password, or what else the account was last let in by. */
  password?: string
}

/** An enciphered value with the random bytes that it began with, both as base64. */
const encryptedPayload = record({ cipher: text, iv: text })
export type EncryptedPayload = Shaped<typeof encryptedPayload>

const knownBleDevice = record({
  name: or(text, ''),
  id: text,
  rssi: or(number, 0),
  connected: or(flag, false),
  known: or(flag, false),
})
export type KnownBleDevice = Shaped<typeof knownBleDevice>

const appSettings = {
  calendarSortChronological: flag,
  appFeedbackOptIn: flag,
  athleteSelectionFirst: flag,
  displayListsAsGrid: flag,
  bluetoothEnabled: flag,
}
export type AppSettings = Members<typeof appSettings>

/** What belongs to the device, whoever is signed in. */
export const DEVICE_RECORDS = {
  settings: partly<AppSettings>(appSettings),
  accounts: list(savedAccount),
  /** Of everybody who has signed in on this device, remembered or not. */
  accountOwners: list(accountOwner),
  /** Somebody has signed out, and the server may still send their messages here. */
  isPushMuted: flag,
  /** Site address and user name of whoever was the last to be registered for messages on this device. */
  pushOwner: text,
  keychainProfiles: encryptedPayload,
  bleDevices: list(knownBleDevice),
}

const expectedEntryRule = record({
  formId: number,
  frequency: oneOf('day', 'week', 'month'),
  quantity: number,
})
export type ExpectedEntryRule = Shaped<typeof expectedEntryRule>

/** Why the server doesn't have an entry, and won't get it before the user does something about it. */
const offlineEntryError = oneOf('saveError', 'noPermission', 'schemaMismatch', 'maybeSaved', 'gone', 'locked')
export type OfflineEntryError = Shaped<typeof offlineEntryError>

/**
 * An entry that waits on this device for the server, or has waited. It is somebody's work: whatever else is missing in it,
 * it's there to be opened and sent.
 */
const waitingEntry = record(
  {
    /** The time at which it was first kept. */
    id: number,
    /** The entry as JSON text; null once the server has it. */
    data: or(orNull(text), null),
    isEmbeddedEvent: or(flag, false),
    /** The entries that it links: those of this queue by their ids here. */
    embeddedEventIds: or(list(number), []),
    /** The form that the entry was made with, as JSON text. Empty once the server has the entry. */
    formSchema: or(text, ''),
    formId: or(orNull(number), null),
    formName: or(orNull(text), null),
    formIcon: or(text, ''),
    isGroupEntry: or(flag, false),
    groupUserIds: or(list(number), []),
    created: or(number, 0),
    updated: or(number, 0),
    synced: or(flag, false),
  },
  {
    /** The same form. It stands in the stored record alone. */
    rawFormSchema: whole<FormSchema>(),
    /** Its oldest entries lack it. */
    formNameTranslationKey: record({ key: text, default: text }),
    /** The names of those whom it is about, as far as they were known. */
    athletes: list(text),
    error: orNull(offlineEntryError),
    /** What the server or the device said of it. */
    errorReason: text,
    /** The server's id; of a group entry the first one. */
    eventId: number,
    /** Of a group entry, in the order of `groupUserIds`; null for an athlete whose entry the server doesn't have yet. */
    eventIds: list(orNull(number)),
    /** What was sent as new and never answered, as JSON texts. The server may have it all the same. */
    unproven: list(text),
    /** The version before noted no text, so the server may have another one than `unproven` says. */
    isSentTextUnknown: flag,
    /** What the server is known to have got of it the last time, as JSON texts. */
    arrived: list(text),
    /** What was sent over that and never answered. */
    corrections: list(text),
    /** With the error "maybeSaved", the entries of the server that may be this one, by the person that each is about. */
    similarIds: each(number),
    /** With the error "gone", those whose entries have been deleted on the server. */
    goneUserIds: list(number),
    /** Of a group entry, those whose entries the server refuses, and why. */
    refused: list(record({ userId: number }, { error: orNull(offlineEntryError), errorReason: text })),
    /** Of entries of the server that looked like this one and are others, as the user has said. */
    otherIds: list(number),
    /** By the pair of a file on this device, the pair that the server has given it; empty for one that isn't sent. */
    sentFiles: each(text),
    /** The pair of a file that has gone from the device, for which the entry could not be sent. */
    missingFile: text,
    /** The paths of copies that it held before it was changed. Only the version before notes them. */
    removedFiles: list(text),
  },
)
export type OfflineQueueEntry = Shaped<typeof waitingEntry>

/** Whether one entry links another, as the server is still to be told. Each goes by its id in the queue until it has one there. */
const linkNote = record({
  holderId: number,
  linkedId: number,
  isLinked: flag,
  /** The server was asked, and may know: some answers never come. */
  isTold: or(flag, false),
})
export type LinkNote = Shaped<typeof linkNote>

/** A file as the server has it. */
const storedFile = record({ id: number, name: text, url: or(text, '') })
export type StoredFile = Shaped<typeof storedFile>

export type UnfinishedKey = `unfinished/${number}`

/** Opens a form once more as it was open. */
export interface FormOnScreen {
  readonly formId: number
  readonly formName: string
  readonly formType: FormType
  readonly userId?: number | undefined
  readonly userIds?: readonly number[] | undefined
  readonly eventId?: number | undefined
  readonly isOfflineEntry: boolean
}

/** A field of a form that links a new entry once that is saved, and the key of what else was typed into its form. */
export interface LinkingField {
  readonly form: FormOnScreen
  readonly unfinishedKey: UnfinishedKey
  readonly fieldName: string
}

/** What was typed and not saved when the system ended the app, or somebody else took the device over. */
interface Unfinished {
  params: FormOnScreen
  /** The names of those whom it is about, as far as they were known. */
  athletes?: readonly string[]
  linkedBy?: LinkingField | undefined
}

/** In place of the id of a form: what users change of their own account. */
export const ACCOUNT_FORM = -1

export interface UnfinishedAccount extends Unfinished {
  changes: Readonly<Partial<UserRecord>>
  /** What the account held when they were made. */
  saw?: Readonly<Partial<UserRecord>>
}

/** A camera that has opened for a form. */
export interface OpenCamera {
  /** Where the form will hold the photo. */
  readonly path: string
  /** In milliseconds. */
  readonly openedAt: number
}

export interface UnfinishedForm extends Unfinished {
  /** What the form had begun with, and what it held. */
  before: EventSnapshot
  held: EventSnapshot
  /** What was sent in between, the newest last. */
  sentBefore: readonly EventSnapshot[]
  /** Files that were on their way, by what the form held for them. Only the version before notes them. */
  files?: Readonly<Record<string, { name: string; path: string; type: string; refusal?: string | undefined }>>
  /** The system may have ended the app under it. */
  camera?: OpenCamera | undefined
  /** What is known of the entry's way to the server. */
  sent: {
    ids: readonly (readonly [userId: number, id: number])[]
    unproven: readonly EventSnapshot[]
    arrived: readonly EventSnapshot[]
    corrections: readonly EventSnapshot[]
    otherIds: readonly number[]
  }
  // The version before has written none of these.
  /** Answers to questions that weren't asked any more. */
  aside?: EventSnapshot
  /** What somebody has entered, by form key: the rows, or true for all. */
  touched?: readonly (readonly [key: string, rows: true | readonly number[]])[]
  /** The fields that were filled in: the form may lose some of them meanwhile. */
  answered?: readonly AnsweredField[]
  /** The columns of its tables. By then the form may know some of them by other names. */
  tables?: readonly { readonly fields: readonly Pick<AnsweredField, 'name' | 'formItemType' | 'isTable'>[] }[]
  /** What had no place in the form any more. */
  formerAnswers?: readonly FormerAnswer[]
}

/** A form that is kept for working without a connection. Copies of older versions may lack their texts. */
const offlineForm = record({
  id: number,
  name: or(text, ''),
  /** As JSON text. */
  schema: or(text, ''),
  /** Of its texts, as JSON text. */
  translations: or(text, ''),
})
export type OfflineForm = Shaped<typeof offlineForm>

/** A database of the server, as far as kept forms choose from it. Copies of older versions may not tell for which. */
const offlineDatabase = record({
  id: number,
  name: or(text, ''),
  formsInUse: or(list(number), []),
  /** As JSON text. */
  schema: or(text, ''),
  suggestions: or(list(record({ value: record({ id: number, displayString: or(text, '') }) })), []),
  records: or(list(whole<DatabaseRecord>(({ id, rows }) => typeof id === 'number' && isRecord(rows))), []),
})
export type OfflineDatabase = Shaped<typeof offlineDatabase>

const osiicsEntry = record({ code: text, bodyPart: or(text, ''), diagnosis: or(text, '') })
export type OSIICSEntry = Shaped<typeof osiicsEntry>

/** A terms document that the user has accepted, kept for signing in without a connection. */
const offlineTerm = record(
  {
    id: number,
    name: or(text, ''),
    terms: or(text, ''),
    accepted: or(flag, false),
    /** Has to be accepted at every sign-in. */
    alwaysAccept: or(flag, false),
  },
  { properties: each(text) },
)
export type OfflineTerm = Shaped<typeof offlineTerm>

/**
 * Copies of what the server has of forms and people. In a large organisation they fill megabytes, so they have a record apart
 * from what changes often: a phone's store that runs full writes all that it holds anew, and an app that ends under that
 * loses everything, with the entries that wait.
 */
const copies = {
  offlineFormData: list(offlineForm),
  offlineDatabases: list(offlineDatabase),
  offlineCurrentGroup: orNull(whole<GroupRecord>(({ id, name }) => typeof id === 'number' && typeof name === 'string')),
  offlineAthletesInCurrentGroup: orNull(
    list<GroupAthlete>(record({ id: number, firstName: or(text, ''), lastName: or(text, '') })),
  ),
}
export type Copies = Members<typeof copies>

/** What the server has answered, for working without a connection. */
const keptAnswers = {
  ...copies,
  /** By the pair of a database record's file, the pair of its copy on this device. */
  offlineFiles: each(text),
  /** The forms that are entered for one athlete at a time. Their copies don't tell. */
  offlineSingleEntryFormIds: list(number),
  /** The forms that the user may read and not fill in, also those of linked entries, which no list shows. */
  offlineReadOnlyFormIds: list(number),
}

const answersWithoutDefault = {
  offlineTerms: list(offlineTerm),
  offlineUser: whole<LoginResult>(({ user }) => isRecord(user)),
  offlineOSIICSDatabase: list(osiicsEntry),
}

export type KeptAnswers = Members<typeof keptAnswers> & MembersIfAny<typeof answersWithoutDefault>

const accountSettings = {
  activeWidgets: list(text),
  kioskMode: flag,
  kioskExpectedEntryRules: list(expectedEntryRule),
  offlineMobileDataDisabled: flag,
  hasHealthKitAccess: flag,
  healthKitEnabledForms: list(text),
  /** Those that the last finished sync by hand has filled, and that are chosen ever since. */
  healthKitSyncedForms: list(text),
  /** Spelt as it is stored. */
  heathKitBackgroundDeliveryEnabled: flag,
}

const settingsWithoutDefault = {
  kioskFormIds: list(text),
  offlineQueue: list(waitingEntry),
  initialised: flag,
  lastHealthKitSyncTime: number,
}

export type AccountSettings = KeptAnswers &
  Members<typeof accountSettings> &
  MembersIfAny<typeof settingsWithoutDefault>

/** What belongs to one account. A key that ends with a slash begins those of many records. */
export const ACCOUNT_RECORDS = {
  settings: partly<AccountSettings>({
    ...keptAnswers,
    ...answersWithoutDefault,
    ...accountSettings,
    ...settingsWithoutDefault,
  }),
  /** The version before has them among the settings. */
  copies: partly<Copies>(copies),
  /** Since when health data is missing on the server that the background should have brought. */
  missedHealthSync: number,
  /** When all health data had arrived there, by hand or in the background. */
  finishedHealthSync: number,
  /** Of the entries that this device has sent lately. */
  savedEntryIds: list(number),
  /** The newest word on each link, until the server has it. */
  linksToTell: list(linkNote),
  /** An entry for the server that has changed since the settings were written; null for one that has gone. */
  'entry/': orNull(waitingEntry),
  /** By the time at which the form was opened. */
  'unfinished/': whole<UnfinishedForm | UnfinishedAccount>(
    ({ athletes = [], params, changes, before, held }) =>
      isRecord(params) &&
      typeof params['formName'] === 'string' &&
      Array.isArray(athletes) &&
      (isRecord(changes) || (isRecord(before) && isRecord(held))),
  ),
  /** Of a file that was added on this device, by its pair: null until the server has it. */
  'file/': orNull(storedFile),
}
