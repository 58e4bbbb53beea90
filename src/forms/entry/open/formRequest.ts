import { appFailure, type FormSchema, type FormType, isNamed, isRefusal, type UserRecord } from '@/api'
import type { UploadStore } from '@/files'
import type { FormViewParams } from '@/navigation'
import type { EntryQueue, OfflineForms } from '@/offline'
import type { LinkingField, SavedAccount, UnfinishedKey } from '@/storage'

/** Which form is opened, for whom, and whether with an entry. */
export interface FormRequest {
  formId: number
  formType: FormType
  formIsReadOnly: boolean
  /** Whom the entry is about. Without it, whom the stored entry is about, or the signed-in user. */
  userId?: number | undefined
  userIds?: readonly number[] | undefined
  /** Of a stored entry; with `isOfflineEntry`, its id in the offline queue. */
  eventId?: number | undefined
  /** The start of a new entry. */
  incomingDate?: Date | number | undefined
  /** The screen that opened the form, and to which a save leads back. */
  clickedThroughFrom?: FormViewParams['clickedThroughFrom'] | undefined
  /** Whoever has opened the form learns of each save, as soon as the entry is stored. */
  triggerSubmit?: FormViewParams['triggerSubmit'] | undefined
  isOfflineEntry: boolean
  /** Of what was typed into the form before, and goes into it again. */
  unfinishedKey?: UnfinishedKey | undefined
  linkedBy?: LinkingField | undefined
}

export interface FormSources {
  readonly user: {
    readonly user: UserRecord | null
    readonly isAthlete: boolean
    readonly isCoach: boolean
    readonly restrictionPolicies: readonly number[]
    readonly applicationId: number | null
    getApiToken(): string | null
  }
  readonly accounts: {
    readonly currentAccount: Pick<SavedAccount, 'timezoneOffset' | 'preferredDateFormat'> | null
    learnOffset: () => Promise<number | undefined>
  }
  readonly offline: { readonly isOfflineMode: boolean }
  readonly offlineForms: Pick<OfflineForms, 'getFileCopy' | 'getAthleteFromOfflineGroup' | 'getOfflineForm'>
  readonly queue: EntryQueue
  readonly uploads: UploadStore
  readonly forms: {
    getFormById: (type: FormType, id: number) => Promise<FormSchema | null | undefined>
  }
}

export const isGroupEntry = ({ userIds }: Pick<FormRequest, 'userIds'>) => (userIds?.length ?? 0) > 1

/** What the device has no copy of may be there with a connection. */
export const missing = (message: string, { offline }: Pick<FormSources, 'offline'>) =>
  appFailure(offline.isOfflineMode ? 'NetworkException' : 'UnknownError', { message })

/** Of an entry that was deleted elsewhere. */
export const ENTRY_GONE = appFailure('AppException', { subType: 'EntryGoneException' })

export const isEntryGone = (failure: unknown) => isNamed(failure, 'EntryGoneException')

/** The server has it no more, or not for this user. */
export const isTakenAway = (failure: unknown) =>
  isRefusal(failure) || isEntryGone(failure) || Object(failure).type === 'UnknownError'
