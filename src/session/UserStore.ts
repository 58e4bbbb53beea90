import { compareStructural } from 'mobx'

import { identify } from '@/analytics'
import {
  apiTokenOf,
  IMembershipService,
  IPersonService,
  isForNobody,
  isRefusal,
  IUserService,
  logFailure,
  type LoginResult,
  type PermissionName,
  profileImageUrl,
  type UserRecord,
  withTexts,
} from '@/api'
import { fetchFormSummaryTranslations } from '@/forms/engine'
import { deviceLocale, i18n, parseLanguage } from '@/i18n'
import { device } from '@/platform/device'
import { mergeLists, observeFields } from '@/state'

import { rebaseAccountChanges } from './accountChanges'

export interface UserType {
  isAthlete: boolean
  isCoach: boolean
  isAdmin: boolean
}

export const NO_ROLE: UserType = { isAthlete: false, isCoach: false, isAdmin: false }

const SHOWN_TEXTS = ['username', 'emailAddress', 'firstName', 'middleNames', 'lastName', 'knownAs', 'language'] as const

/** Who is signed in, and what they may do. */
export class UserStore {
  user: UserRecord | null = null
  userType = NO_ROLE
  permissions: readonly string[] = []
  restrictionPolicies: readonly number[] = []
  applicationId: number | null = null
  /** Why the favourites could not be saved the last time, if so. */
  favoritesFailure: unknown = null

  constructor() {
    // People travel while the app runs.
    observeFields(this, { except: ['timezone'] })
  }

  get isAthlete() {
    return this.userType.isAthlete
  }

  get isCoach() {
    return this.userType.isCoach
  }

  get isAdmin() {
    return this.userType.isAdmin
  }

  /** A language code; the device's before anybody has signed in. */
  get language() {
    return this.user?.language ? parseLanguage(this.user.language) : deviceLocale.languageCode
  }

  get timezone() {
    return device.timeZone
  }

  populateUser(result: LoginResult) {
    if (!result.user) return
    identify(result.user)
    this.userType = {
      isAthlete: result.isAthlete ?? false,
      isCoach: result.isCoach ?? false,
      isAdmin: result.isAdmin ?? false,
    }
    this.permissions = result.permissions ?? []
    this.restrictionPolicies = result.restrictionPolicyIds ?? []
    this.applicationId = result.applicationId ?? null
    this.setUser(result.user)
    i18n.changeLanguage(parseLanguage(this.user?.language))
  }

  clearUser() {
    this.user = null
    this.userType = NO_ROLE
    this.permissions = []
    this.restrictionPolicies = []
    this.applicationId = null
    i18n.startAnew()
  }

  getRole(): 'coach' | 'athlete' {
    return this.isCoach || this.isAdmin ? 'coach' : 'athlete'
  }

  hasPermission(name: PermissionName) {
    return this.permissions.includes(name)
  }

  /** Without a picture there is none. */
  getProfileImageUrl() {
    return profileImageUrl(this.user ?? {})
  }

  getApiToken() {
    return apiTokenOf(this.user)
  }

  /** Takes the whole list in its new order, and the one that was changed. */
  setFavoriteDashboards(
    dashboardIds: readonly number[],
    before: readonly number[] | undefined = this.user?.favoriteDashboards,
  ) {
    return this.saveFavorites('favoriteDashboards', { before, own: dashboardIds }, (userId, ids) =>
      IUserService.setFavoriteDashboardsForUser(userId, ids),
    )
  }

  /** As `setFavoriteDashboards`. */
  setFavoriteEvents(eventIds: readonly number[], before: readonly number[] | undefined = this.user?.favoriteEvents) {
    return this.saveFavorites('favoriteEvents', { before, own: eventIds }, (userId, ids) =>
      IUserService.setFavoriteEventsForUser(userId, ids),
    )
  }

  /** False for a wrong password. It rejects when the server can't tell. */
  async verifyPassword(password: string) {
    if (!this.user?.username) return false
    try {
      await IUserService.confirmPassword(this.user.username, password)
      return true
    } catch (error) {
      logFailure('[USER]', error)
      if (!isRefusal(error)) throw error
      return false
    }
  }

  async fetchPasswordPolicy(userId: number | undefined) {
    if (!userId) return null
    try {
      return (await IUserService.getPasswordPolicyForUser(userId)) ?? null
    } catch (error) {
      logFailure('[USER]', error)
      return null
    }
  }

  /** The conditions that the password fails; empty when it is good. */
  validateNewPasswordWithServer(candidate: string, userId: number) {
    return IUserService.serverSidePasswordValidation(candidate, userId)
  }

  /** As `validateNewPasswordWithServer`; a good password is set. */
  resetPassword(emailAddress: string, newPassword: string, resetToken: string) {
    return IUserService.resetPasswordForUser(emailAddress, newPassword, resetToken)
  }

  async changePassword(currentPassword: string, newPassword: string) {
    if (!this.user || !currentPassword || !newPassword) return false
    const newest = await this.findNewest()
    if (!newest) return false
    try {
      const changed = { ...newest, password: newPassword }
      return Boolean(await IMembershipService.updateAccountDetails(changed, currentPassword))
    } catch (error) {
      // The next person's password is none of this.
      if (isForNobody(error)) throw error
      // Only the answer may have been lost; or it was, and the system has sent the request again, which the server refuses
      // by then. So the new password may hold, and the device has to know it.
      if (!(await this.verifyPassword(newPassword).catch(() => false))) throw error
      return true
    }
  }

  /** `given` is what somebody has changed of what they `saw`, and nothing else: the rest may be newer on the server. */
  async updateAccountSettings(
    given: Partial<UserRecord>,
    currentPassword: string,
    saw: Partial<UserRecord> | null = this.user,
  ) {
    if (!currentPassword) return false
    const before = await this.findNewest()
    if (!before) return false
    const changes = rebaseAccountChanges(given, saw ?? {}, before)
    const saved = await IMembershipService.updateAccountDetails({ ...before, ...changes }, currentPassword).catch(
      async (error: unknown) => {
        if (isRefusal(error) || isForNobody(error)) throw error
        // Only the answer may have been lost. The server writes some things in a way of its own.
        const now = await this.findNewest()
        const isTaken = (name: string) =>
          compareStructural(now?.[name], changes[name]) || !compareStructural(now?.[name], before[name])
        if (!now || !Object.keys(changes).every(isTaken)) throw error
        return now
      },
    )
    if (!saved) return false
    this.setUser(saved)
    const language = parseLanguage(saved.language)
    if (language === i18n.language) return true
    i18n.changeLanguage(language)
    // Nobody waits for the names of forms.
    void fetchFormSummaryTranslations(saved.language)
    return true
  }

  private async findNewest() {
    return this.user && askForNewest(this.user)
  }

  private async saveFavorites(
    name: 'favoriteDashboards' | 'favoriteEvents',
    { before = [], own }: { before?: readonly number[] | undefined; own: readonly number[] },
    save: (userId: number, ids: number[]) => Promise<UserRecord | null | undefined>,
  ) {
    try {
      // Another device may have changed them, too.
      const newest = await this.findNewest()
      if (!newest) return false
      const saved = await save(newest.id, [...mergeLists({ before, own, others: newest[name] ?? [] })])
      if (!saved) throw new Error('The server gave no user with the favourites')
      this.setUser(saved)
      return true
    } catch (error) {
      logFailure('[USER]', error)
      this.setFavoritesFailure(error)
      return false
    }
  }

  private setFavoritesFailure(failure: unknown) {
    this.favoritesFailure = failure
  }

  private setUser(user: UserRecord) {
    this.user = withTexts(user, SHOWN_TEXTS)
  }
}

const OWN: ReadonlySet<string> = new Set(['id', 'skypeName'])

/**
 * The user as the server has them now: another device may have changed something since the sign-in. What the answer leaves
 * out stays as it is known here, and so does the token that only a sign-in gives.
 */
async function askForNewest(known: UserRecord): Promise<UserRecord> {
  try {
    const now = Object.entries((await IPersonService.getById(known.id)) ?? {})
    return { ...known, ...Object.fromEntries(now.filter(([name, value]) => value !== null && !OWN.has(name))) }
  } catch (error) {
    // Some may see no records of people, not even their own.
    if (!isRefusal(error)) throw error
    return known
  }
}
