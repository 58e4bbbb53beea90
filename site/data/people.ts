/*
 * Creates the accounts of two sites, many of them showing one particular state of a sign-in.
 * person derives what it can from id, role and names, and its last argument overrides the result.
 * The ids tie the accounts to other data: groups.ts lists athletes by them, and history.ts picks
 * the injured by them. Both lists are built anew on each call.
 */
import { HierarchyOfTrust, Sex } from '../../src/api/enumerations.ts'
import type { PermissionName, PhoneRecord, UserRecord } from '../../src/api/records.ts'

const { MALE, FEMALE, UNSPECIFIED } = Sex

export type Role = 'athlete' | 'coach' | 'administrator'

/**
 * The user member is the record in the shape of the API; role, password and the rest stand beside
 * it and aren't part of that record.
 */
export interface Person {
  user: UserRecord
  role: Role
  password: string
  permissions: PermissionName[]
  restrictionPolicyIds: number[]
  /** What `npm start` says of this person's sign-in. */
  shows?: string
  /** Ids of terms documents that the person hasn't accepted. */
  pendingTerms: number[]
  /** The channel of the codes, or "set up" while the person hasn't chosen one. */
  secondFactor?: HierarchyOfTrust | 'set up'
  /**
   * Like the other optional flags, absent unless it is given: person sets no default for it.
   */
  passwordExpired?: boolean
  isInactive?: boolean
  isBlocked?: boolean
  /** Only the organisation's identity provider lets this person in. */
  singleSignOnOnly?: boolean
  /** The group that a coach looked at last. */
  currentGroupId?: number
  /** The token of a sign-in link that was sent to the person. */
  linkToken?: string
  /**
   * Goes with linkToken: the link exists but its time is over.
   */
  linkExpired?: boolean
}

/**
 * The user part is partial as well, so a caller can change the language alone and keep the rest of
 * the record.
 */
type Details = Partial<Omit<Person, 'user'>> & { user?: Partial<UserRecord> }

/**
 * Given to each person whose details name no other, and long and varied enough for the conditions
 * in passwordPolicy.ts.
 */
const PASSWORD = 'Northside7'

/**
 * Athletes without permissions of their own share this one array, so changing it in place for one
 * would change it for the others.
 */
const ATHLETE_PERMISSIONS: PermissionName[] = [
  'Account Write',
  'Enter Data',
  'Reports',
  'Dashboards Read',
  'Profile Data',
  'Recent Entries',
  'Athlete History',
]
/**
 * Staff can do all that athletes can and three things more. Coaches and administrators get the
 * same list.
 */
const STAFF_PERMISSIONS: PermissionName[] = [
  ...ATHLETE_PERMISSIONS,
  'Enter Data For Group',
  'Groups',
  'User Onboarding',
]

const mobile = (prefix: string, number: string): PhoneRecord => ({ type: 1, countryCode: '61', prefix, number })

/**
 * user is taken out of the details first. Left in, the final spread would replace the whole record
 * with the few members given.
 */
export const person = (
  id: number,
  role: Role,
  firstName: string,
  lastName: string,
  dateOfBirth: string,
  sex: Sex,
  { user, ...details }: Details = {},
): Person => {
  // NFD splits an accented letter into the letter and its mark, and the filter then drops marks,
  // spaces and hyphens: 'Chloé' gives 'chloe', 'van der Berg' gives 'vanderberg'. Lower-casing has
  // to come before the filter, which would remove capitals. A letter that doesn't split, such as
  // 'ø', is lost altogether.
  const username = `${firstName}.${lastName}`
    .normalize('NFD')
    .toLowerCase()
    .replaceAll(/[^a-z.]/g, '')
  // Padding keeps the derived values at a fixed length: id 11 gives the phone number '570011' and
  // a uuid that ends in twelve digits. Picture ids are 9000 plus the id, so 11 has 9011 while 12
  // has -1. The e-mail address comes from the derived user name, so overriding username alone
  // leaves it as it was. Details replace whole members: an empty permissions array means none at
  // all, not the defaults.
  return {
    user: {
      id,
      username,
      emailAddress: `${username}@example.com`,
      firstName,
      middleNames: '',
      lastName,
      knownAs: firstName,
      sex,
      dateOfBirth,
      language: 'English',
      addresses: [],
      phoneNumbers: [mobile('491', `57${String(id).padStart(4, '0')}`)],
      // Every fourth person has no picture.
      avatarId: id % 4 === 0 ? -1 : 9000 + id,
      skypeName: `files-${id}-${username}`,
      favoriteEvents: [],
      favoriteDashboards: [],
      uuid: `7d1f6c1e-0000-4000-8000-${String(id).padStart(12, '0')}`,
      ...user,
    },
    role,
    password: PASSWORD,
    permissions: role === 'athlete' ? ATHLETE_PERMISSIONS : STAFF_PERMISSIONS,
    restrictionPolicyIds: role === 'athlete' ? [] : [7],
    pendingTerms: [],
    ...details,
  }
}

/**
 * Staff have ids below 11 and athletes start at 11. A new athlete also needs a place in
 * northsideGroups to belong to a group, and currentGroupId has to be one of the ids there.
 */
export const northsidePeople = (): Person[] => [
  person(1, 'administrator', 'Ines', 'Aguilar', '1979-02-11', FEMALE, { shows: 'an administrator' }),
  person(2, 'coach', 'Martin', 'Osei', '1984-06-30', MALE, {
    shows: 'a coach',
    currentGroupId: 501,
    user: { favoriteEvents: [102, 109, 101], favoriteDashboards: [401] },
  }),
  person(3, 'coach', 'Greta', 'Lindqvist', '1990-11-03', FEMALE, { restrictionPolicyIds: [7, 8], currentGroupId: 508 }),
  person(4, 'coach', 'Jonas', 'Weber', '1988-01-22', MALE, {
    shows: 'a coach, in German',
    currentGroupId: 505,
    user: { language: 'German' },
  }),

  person(11, 'athlete', 'Maya', 'Thornton', '2003-04-17', FEMALE, {
    shows: 'an athlete',
    user: { favoriteEvents: [101, 102], favoriteDashboards: [402] },
  }),
  person(12, 'athlete', 'Lena', 'Hoffmann', '2005-08-09', FEMALE, {
    shows: 'an athlete, in German',
    user: { language: 'German', favoriteEvents: [101] },
  }),
  person(13, 'athlete', 'Liam', 'Castro', '2002-12-01', MALE, { shows: 'terms to accept', pendingTerms: [1, 2] }),
  person(14, 'athlete', 'Nora', 'Haugen', '2001-03-26', FEMALE, {
    shows: 'a second factor to set up',
    secondFactor: 'set up',
  }),
  person(15, 'athlete', 'Tomás', 'Silva', '1999-10-14', MALE, {
    shows: 'a code by e-mail',
    secondFactor: HierarchyOfTrust.EMAIL,
  }),
  person(16, 'athlete', 'Aisha', 'Rahman', '2000-07-07', FEMALE, {
    shows: 'a code by SMS',
    secondFactor: HierarchyOfTrust.SMS,
  }),
  person(17, 'athlete', 'Ben', 'Okafor', '2004-05-19', MALE, {
    shows: 'a code of an authenticator app',
    secondFactor: HierarchyOfTrust.APP,
  }),
  person(18, 'athlete', 'Ella', 'Novak', '2002-09-28', FEMALE, { shows: 'an expired password', passwordExpired: true }),
  person(19, 'athlete', 'Hugo', 'Martin', '1998-01-05', MALE, { shows: 'single sign-on only', singleSignOnOnly: true }),
  person(20, 'athlete', 'Kai', 'Tanaka', '2006-02-18', MALE, {
    shows: 'an athlete, in Japanese',
    linkToken: 'welcome-kai-5f0c2a',
    user: { language: 'Japanese' },
  }),
  person(21, 'athlete', 'Zoë', 'van der Berg', '2003-11-30', FEMALE, {
    linkToken: 'welcome-zoe-81d3be',
    linkExpired: true,
  }),
  person(22, 'athlete', 'Oscar', 'Lund', '2001-06-12', MALE, { shows: 'an inactive account', isInactive: true }),
  person(23, 'athlete', 'Petra', 'Vogel', '2000-04-02', FEMALE, {
    shows: 'too many failed attempts',
    isBlocked: true,
  }),
  person(24, 'athlete', 'Victor', 'Reyes', '1997-08-21', MALE, { shows: 'no permissions', permissions: [] }),
  // 60 letters, for every place that shows a name.
  person(25, 'athlete', 'Maximiliana Theodora', 'Freifrau von Hohenstaufen Winterfeldt Altmark', '2004-10-10', FEMALE),
  person(26, 'athlete', 'Ruby', 'Sinclair', '2007-01-15', FEMALE),
  person(27, 'athlete', 'Dylan', 'Morrow', '2005-05-27', MALE),
  person(28, 'athlete', 'Priya', 'Nair', '2002-02-06', FEMALE),
  person(29, 'athlete', 'Jack', 'Whitmore', '2003-07-23', MALE),
  person(30, 'athlete', 'Chloé', 'Dubois', '2001-12-19', FEMALE),
  person(31, 'athlete', 'Samuel', 'Adeyemi', '1999-03-08', MALE),
  person(32, 'athlete', 'Freya', 'Jensen', '2006-09-04', FEMALE),
  person(33, 'athlete', 'Noah', 'Fitzgerald', '2004-04-25', MALE),
  person(34, 'athlete', 'Robin', 'Achterberg', '2005-11-11', UNSPECIFIED),
]

/**
 * The ids 2, 11, 12 and 13 occur on the other site too, for other accounts, and the uuids derived
 * from them are equal as well. An account is therefore identified only together with its site.
 */
export const southsidePeople = (): Person[] => [
  person(2, 'coach', 'Clara', 'Whitlock', '1981-05-16', FEMALE, { shows: 'a coach', currentGroupId: 501 }),
  person(11, 'athlete', 'Finn', 'Doherty', '2003-08-13', MALE, { shows: 'an athlete' }),
  person(12, 'athlete', 'Amara', 'Diallo', '2004-02-27', FEMALE, {
    shows: 'single sign-on only',
    singleSignOnOnly: true,
  }),
  // The same person and user name as on the other site: two accounts, not one.
  person(13, 'athlete', 'Maya', 'Thornton', '2003-04-17', FEMALE),
]
