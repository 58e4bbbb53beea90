import { reaction, when } from 'mobx'

import { inTime, IUserService, logFailure, PATIENCE } from '@/api'
import { backgroundFetch } from '@/platform/background-fetch'
import { device } from '@/platform/device'
import { health, HKWorkoutTypeIdentifier } from '@/platform/health'
import { lifecycle } from '@/platform/lifecycle'
import type { useAuth } from '@/session'
import { observeFields } from '@/state'
import type { AccountSettings } from '@/storage'

import { daysSince, EVENING } from './days'
import type { HealthAccess } from './HealthAccess'
import { ACTIVITY, type HealthSync, type SyncParts } from './HealthSync'
import { lookInto, missedSyncOf, noteEveningSync, noteFinishedSync, noteMissedSync } from './missedSync'
import type { SyncErrors } from './SyncErrors'
import { SyncRun } from './SyncRun'

export interface BackgroundParts extends SyncParts {
  readonly auth: Pick<ReturnType<typeof useAuth>, 'isAuthed' | 'renewUserLogin'>
}

/** The system tells of one workout several times. */
const PAUSE = 1000

/** Milliseconds for the site's forms to be there. */
const LONGEST_WAIT = 60_000

const log = (text: string) => console.log(`[HEALTHKIT]: ${text}`)

const wantsWorkouts = (settings: Partial<AccountSettings> = {}) =>
  Boolean(
    settings.hasHealthKitAccess &&
    settings.heathKitBackgroundDeliveryEnabled &&
    settings.healthKitEnabledForms?.includes(ACTIVITY),
  )

/**
 * Brings new workouts to the server as they end, and the day's other data late in the evening. The system may wake the app
 * for that with nobody signed in, or while the phone is locked and nothing can be read: what is missed then is made up for
 * when the app is next in use.
 */
export class BackgroundSync {
  private isInFront = lifecycle.state === 'active'
  /** The system's tasks that aren't finished yet. */
  private tasks: readonly string[] = []
  private nextWorkout: ReturnType<typeof setTimeout> | undefined
  private readonly parts: BackgroundParts
  private readonly access: HealthAccess
  private readonly errors: SyncErrors
  private readonly sync: HealthSync

  constructor(parts: BackgroundParts, access: HealthAccess, errors: SyncErrors, sync: HealthSync) {
    this.parts = parts
    this.access = access
    this.errors = errors
    this.sync = sync
    observeFields(this, { except: ['nextWorkout', 'parts', 'access', 'errors', 'sync'] })
  }

  start() {
    const { accounts, auth, settings } = this.parts
    // An app that was woken for a workout has nobody signed in yet.
    const isWoken = wantsWorkouts(lookInto(accounts.currentAccount)?.get('settings'))
    const stops = [
      lifecycle.onStateChange((state) => this.setIsInFront(state === 'active')),
      // Once and for good: the handler itself looks who is signed in, and what they have chosen.
      when(
        () => isWoken || (this.access.isReady && wantsWorkouts(settings.settings.account)),
        () => health.subscribeToChanges(HKWorkoutTypeIdentifier, () => this.awaitWorkout()),
      ),
      reaction(
        () => this.isInFront && auth.isAuthed && this.access.isReady,
        (isPossible) => isPossible && void this.makeUp(),
        { fireImmediately: true },
      ),
    ]
    this.configure().catch((error: unknown) => logFailure('[HEALTHKIT]: Background fetch', error))
    return () => stops.forEach((stop) => stop())
  }

  private async configure() {
    await backgroundFetch.configure({
      onFetch: (taskId) => void this.takeTask(taskId),
      onTimeout: (taskId) => {
        console.warn('[HEALTHKIT]: Background summary forms sync ran too long!')
        this.finish(taskId)
      },
    })
    if ((await backgroundFetch.status()) !== 'available') this.errors.setError('Background fetch is unavailable.')
  }

  private setIsInFront(isInFront: boolean) {
    this.isInFront = isInFront
  }

  private awaitWorkout() {
    clearTimeout(this.nextWorkout)
    this.nextWorkout = setTimeout(() => void this.syncMostRecentWorkout(), PAUSE)
  }

  private async syncMostRecentWorkout() {
    log('Syncing most recent workout...')
    if (!(await this.openSession('workout'))) return
    const { access, errors } = this
    if (!access.hasHealthKitAccess || !access.hasBackgroundDelivery) return
    await this.waitForForms()
    if (!access.enabledForms.includes(ACTIVITY) || !access.availableHealthKitForms.includes(ACTIVITY)) {
      errors.setError('HealthKit Activity form not available or not enabled.')
      log('Missing HealthKit Activity form permission.')
      return
    }
    try {
      await this.sync.syncNewestWorkout()
    } catch (error) {
      logFailure('[HEALTHKIT]: The newest workout', error)
      noteMissedSync(this.parts.accounts.currentAccount)
    }
  }

  private async takeTask(taskId: string) {
    this.tasks = [...this.tasks, taskId]
    if (device.platform !== 'android') {
      log('Background summary forms sync starting... ')
      if (new Date().getHours() < EVENING) log('Too early in the day, skipping daily summary sync.')
      else if (await this.openSession('summaries')) await this.runSync(() => this.tasks.includes(taskId))
    }
    this.finish(taskId)
  }

  /** The system wants to hear it once, whatever has become of the task. */
  private finish(taskId: string) {
    if (!this.tasks.includes(taskId)) return
    this.tasks = this.tasks.filter((id) => id !== taskId)
    backgroundFetch.finish(taskId)
  }

  private async runSync(hasTime: () => boolean) {
    const { enabledForms, hasHealthKitAccess } = this.access
    // Workouts arrive by themselves.
    if (!hasHealthKitAccess || enabledForms.every((name) => name === ACTIVITY)) return
    const { currentAccount } = this.parts.accounts
    await this.waitForForms(hasTime)
    const run = new SyncRun()
    const stopWatching = when(
      () => !hasTime(),
      () => run.stop(),
    )
    await this.syncEnabledForms(1, run)
    stopWatching()
    if (run.hasFailed) {
      noteMissedSync(currentAccount)
      return
    }
    noteEveningSync(currentAccount)
    log('Background summary forms sync complete!')
  }

  private async makeUp() {
    const { storage } = this.parts.storage
    const missed = storage && missedSyncOf(storage)
    if (!missed || this.sync.current) return
    const run = new SyncRun()
    // As far back as what was missed would have gone.
    await this.syncEnabledForms(daysSince(missed) + 1, run)
    // What the server refuses it would refuse at each opening. A sync by hand tries that again.
    if (!run.hasFailed && this.sync.isWanted(run)) noteFinishedSync(storage, run.began)
  }

  private async syncEnabledForms(days: number, run: SyncRun) {
    this.sync.begin(run)
    await this.sync.syncForms(this.access.enabledForms, () => days, run)
    this.sync.end(run)
  }

  /** What the site has is only known some time after a sign-in. */
  private async waitForForms(hasTime = () => true) {
    await when(() => this.access.availableHealthKitForms.length > 0 || !hasTime(), { timeout: LONGEST_WAIT }).catch(
      () => {},
    )
  }

  /** A request that fails says nothing about the session. */
  private async holdsSession() {
    const answer = inTime(IUserService.isLoggedIn(), PATIENCE, 'the server')
    return Boolean(await answer.catch(() => true))
  }

  /** Without a session there is a new one, unless the app is open: then its user signs in. */
  private async openSession(purpose: 'workout' | 'summaries') {
    const { accounts, auth, offline } = this.parts
    // The server ends sessions that nobody uses, and a phone in a pocket hears nothing of that.
    if (auth.isAuthed && !this.isInFront && !(await this.holdsSession())) offline.loseSession()
    if (auth.isAuthed) return true
    if (this.isInFront) {
      log(`Not authed, can't sync background ${purpose}.`)
      return false
    }
    log('Renewing user session...')
    if (await auth.renewUserLogin()) return true
    log('Failed to renew user session.')
    noteMissedSync(accounts.currentAccount)
    return false
  }
}
