import { appFailure, FormType, IEventService, inTime, isRecord, isSessionEnd, logFailure } from '@/api'
import type { useForms } from '@/forms/entry'
import { askServer, refusalOf, type useOffline } from '@/offline'
import { health, HealthDataLocked, type Period } from '@/platform/health'
import type { useAccounts, useUser } from '@/session'
import { observeFields } from '@/state'

import { lastDays, searchRange } from './days'
import type { HealthKitUserInfo } from './forms'
import type { AccessParts, HealthAccess } from './HealthAccess'
import { type EntrySetup, HEALTH_ENTRIES, type HealthEntry, isDaily, workoutEntry } from './healthEntries'
import type { SyncErrors } from './SyncErrors'
import { SyncRun } from './SyncRun'
import { Turns } from './Turns'

export interface SyncParts extends AccessParts {
  readonly accounts: Pick<ReturnType<typeof useAccounts>, 'currentAccount'>
  readonly forms: Pick<ReturnType<typeof useForms>, 'getFormById' | 'getFormIdByFormName'>
  readonly offline: Pick<ReturnType<typeof useOffline>, 'hasSession' | 'loseSession' | 'whileOnline'>
  readonly user: Pick<ReturnType<typeof useUser>, 'applicationId' | 'isAthlete' | 'isCoach' | 'user'>
}

/** A server that is slow may still save what has been given up here. */
const LONGEST_SAVE = 2 * 60_000

export const ACTIVITY = 'HealthKit Activity'

/** A form as the server has it at one moment, with the user's records of a period. */
interface OpenedForm {
  setup: EntrySetup
  userInfo: HealthKitUserInfo
}

const recordOf = (entry: HealthEntry, { setup }: OpenedForm) => setup.records.find(entry.isStoredAs)

/**
 * Brings the phone's health data to the server. A sync by hand, one in the background and a workout that has just ended may
 * meet: they take turns, by one form or one workout, and each reads afresh what the server has. So nothing is there twice.
 */
export class HealthSync {
  /** Those that people see. */
  private runs: readonly SyncRun[] = []
  private readonly turns = new Turns()
  private readonly parts: SyncParts
  private readonly access: HealthAccess
  private readonly errors: SyncErrors

  constructor(parts: SyncParts, access: HealthAccess, errors: SyncErrors) {
    this.parts = parts
    this.access = access
    this.errors = errors
    observeFields(this, { except: ['turns', 'parts', 'access', 'errors', 'isWanted'] })
  }

  /** The id of the signed-in account's store. */
  private get account() {
    return this.parts.storage.storage?.id ?? null
  }

  /** The run whose progress is shown. */
  get current() {
    return this.runs.find((run) => run.isOf(this.account))
  }

  begin(run: SyncRun) {
    run.begin(this.account)
    if (!this.runs.includes(run)) this.runs = [...this.runs, run]
  }

  end(run: SyncRun) {
    this.runs = this.runs.filter((other) => other !== run)
  }

  /** Whether it may go on. It belongs to the account that it has begun with. */
  isWanted(run: SyncRun) {
    return !run.isStopped && run.isOf(this.account)
  }

  /** The whole days back from today, as many as each form lacks. What fails in one keeps no other from the server. */
  async syncForms(formNames: readonly string[], daysOf: (formName: string) => number, run: SyncRun) {
    await this.countEntries(formNames, daysOf, run)
    for (const formName of formNames) {
      if (this.isWanted(run)) await this.syncForm(formName, daysOf(formName), run)
    }
  }

  /** Never rejects: the run knows whether something has to arrive the next time, and the errors say why. */
  private async syncForm(formName: string, days: number, run: SyncRun) {
    const { forms, offline } = this.parts
    if (!offline.hasSession) {
      // Without one there is no list of forms either, and every form would look as if the site lacked it.
      this.takeFailure(formName, appFailure('NoResponse'), run)
      return
    }
    const formId = forms.getFormIdByFormName(formName)
    if (!this.access.hasHealthKitAccess || formId === undefined) {
      this.errors.setError(`HealthKit access not granted or ${formName} form not available.`)
      run.fail()
      return
    }
    if (!this.access.enabledForms.includes(formName)) return
    await this.turns.take(async () => {
      if (!this.isWanted(run)) return
      this.errors.forget(formName)
      try {
        await this.fill(formName, formId, days, run)
      } catch (thrown) {
        this.takeFailure(formName, thrown, run)
      }
    })
  }

  /** Adds the workout that has ended last, unless the server has it. Rejects when it doesn't arrive. */
  async syncNewestWorkout() {
    const run = new SyncRun()
    run.begin(this.account)
    await this.turns.take(async () => {
      const workout = this.isWanted(run) && (await health.getMostRecentWorkout())
      const formId = this.parts.forms.getFormIdByFormName(ACTIVITY)
      if (!workout || formId === undefined) return
      const entry = workoutEntry(workout)
      const form = await this.open(formId, { from: workout.startDate, to: workout.endDate })
      if (recordOf(entry, form)) {
        console.log('[HEALTHKIT]: Workout already exists, skipping sync.')
        return
      }
      await this.save(entry, form, run)
      console.log('[HEALTHKIT]: Workout synced successfully')
    })
  }

  /** How many entries a sync will bring. Were they counted form by form, the progress would go back. */
  private async countEntries(formNames: readonly string[], daysOf: (formName: string) => number, run: SyncRun) {
    for (const formName of formNames) {
      const days = daysOf(formName)
      if (isDaily(formName)) {
        run.expect(formName, days || 1)
        continue
      }
      // What can't be read now will say so when its turn comes.
      const entries = await HEALTH_ENTRIES[formName]?.(lastDays(days, this.offset)).catch(() => [])
      run.expect(formName, entries?.length ?? 0)
    }
  }

  private async fill(formName: string, formId: number, days: number, run: SyncRun) {
    console.log(`[HEALTHKIT]: Syncing ${formName} data...`)
    const form = await this.open(formId, lastDays(days, this.offset))
    // The phone may be in another time zone when the server answers.
    const entries = (await HEALTH_ENTRIES[formName]?.(lastDays(days, this.offset), form.setup)) ?? []
    if (entries.length === 0) console.log('nothing to sync...')
    run.expect(formName, entries.length)
    for (const entry of entries) {
      if (!this.isWanted(run)) return
      try {
        await this.save(entry, form, run)
      } catch (thrown) {
        if (!refusalOf(thrown)) throw thrown
        run.refuse()
        this.errors.fail(formName, thrown)
      }
      run.advance()
    }
    console.log(`[HEALTHKIT]: ${formName} data sync complete!`)
  }

  private get offset() {
    return this.parts.accounts.currentAccount?.timezoneOffset ?? 0
  }

  private async open(formId: number, period: Period): Promise<OpenedForm> {
    const { forms, offline, user: holder } = this.parts
    const { offset } = this
    const { applicationId, isAthlete, isCoach, user } = holder
    const schema = await askServer(offline, forms.getFormById(FormType.EVENT, formId))
    if (!schema || !user) throw new Error('The health form could not be read')
    const [from, to] = searchRange(period, offset)
    const search = IEventService.getEventsForUsersOnFormInTimeRange([user.id], formId, from, to)
    const found = await askServer(offline, search)
    const records = found?.filter(({ value }) => isRecord(value.rows)) ?? []
    return {
      setup: { schema, applicationId: applicationId ?? -1, offset, records },
      userInfo: { user, isAthlete, isCoach },
    }
  }

  private async save(entry: HealthEntry, form: OpenedForm, run: SyncRun) {
    let isGivenUp = false
    const isWanted = () => !isGivenUp && this.isWanted(run)
    const saving = entry.save(form.setup, recordOf(entry, form), { ...form.userInfo, isWanted })
    const answer = inTime(saving, LONGEST_SAVE, 'the server')
    try {
      await this.parts.offline.whileOnline(answer)
    } catch (error) {
      isGivenUp = true
      // It may still arrive, and whoever comes next has to find it.
      this.turns.leave(answer)
      throw error
    }
  }

  private takeFailure(formName: string, failure: unknown, run: SyncRun) {
    if (refusalOf(failure)) run.refuse()
    else run.fail()
    if (!this.isWanted(run)) return
    logFailure(`[HEALTHKIT]: ${formName}`, failure)
    this.errors.fail(formName, failure)
    if (isSessionEnd(failure)) this.parts.offline.loseSession()
    // The other forms would fail as well.
    if (failure instanceof HealthDataLocked || !this.parts.offline.hasSession) run.stop()
  }
}
