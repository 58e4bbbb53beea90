import { isToday } from 'date-fns'
import { reaction } from 'mobx'

import { type GroupAthlete, logFailure } from '@/api'
import { keepFresh, observeFields } from '@/state'
import type { ExpectedEntryRule } from '@/storage'

import { EntryCounter } from './EntryCounter'
import { isKiosk, type KioskParts } from './KioskParts'

interface ExpectedEntryProgress {
  formId: number
  /** Everybody in the current group. */
  users: readonly { id: number; completed: number }[]
}

interface Count {
  readonly athletes: readonly GroupAthlete[]
  readonly rules: readonly ExpectedEntryRule[]
}

/** Milliseconds. Athletes enter data on other devices, too. */
const COUNT_AGAIN_AFTER = 300_000

/** How many entries of a form a coach expects of each athlete, and how many there are. */
export class ExpectedEntries {
  /** Null until there has been a count. What was counted stays for the day when a later count fails. */
  progress: readonly ExpectedEntryProgress[] | null = null
  private countedOn = new Date()
  /** The newest takes the place of the others. */
  private underWay: Count | null = null
  private readonly parts: KioskParts
  private readonly counter: EntryCounter

  constructor(parts: KioskParts) {
    this.parts = parts
    this.counter = new EntryCounter(parts)
    observeFields(this, { except: ['countedOn', 'underWay', 'parts', 'counter'] })
  }

  /** One for each form at most. */
  get rules() {
    return this.parts.settings.settings.account.kioskExpectedEntryRules
  }

  setRules(rules: ExpectedEntryRule[]) {
    this.parts.settings.setSetting('kioskExpectedEntryRules', rules)
  }

  /** Counts the entries of everybody in the current group. */
  async countAll() {
    const { groups } = this.parts
    const athletes = groups.athletesInCurrentGroup
    if (!isKiosk(this.parts) || !athletes?.length) return
    // An athlete would believe that today's entry is made.
    if (!isToday(this.countedOn)) this.take(null)
    this.removeRulesOfGoneForms()
    const { rules, underWay } = this
    if (underWay?.athletes === athletes && underWay.rules === rules) return

    const count = { athletes, rules }
    this.underWay = count
    try {
      const userIds = athletes.map(({ id }) => id)
      const progress: ExpectedEntryProgress[] = []
      for (const rule of rules) {
        progress.push({ formId: rule.formId, users: await this.counter.count(rule, userIds) })
        if (this.underWay !== count || groups.athletesInCurrentGroup !== athletes) return
      }
      this.take(progress)
    } catch (error) {
      logFailure('Error fetching expected entries', error)
    } finally {
      if (this.underWay === count) this.underWay = null
    }
  }

  /** Counts anew what somebody has just added to. */
  async countUser(userId: number, formId: number) {
    const rule = this.rules.find((known) => known.formId === formId)
    if (!rule) return
    try {
      const counted = await this.counter.count(rule, [userId])
      this.take(
        this.progress?.map((form) =>
          form.formId === formId
            ? { formId, users: form.users.map((user) => counted.find(({ id }) => id === user.id) ?? user) }
            : form,
        ) ?? null,
      )
      // The server may have answered the count that is under way before it had this entry.
      if (this.underWay) await this.countAgain()
    } catch (error) {
      logFailure('Error fetching expected entries', error)
    }
  }

  /** Counts each group that becomes current, and then now and again, until the returned function is called. */
  start() {
    let stopCounting: (() => void) | undefined
    const isInUse = () => this.parts.auth.isSignedIn && isKiosk(this.parts)
    const stops = [
      reaction(
        () => isInUse() && this.parts.groups.athletesInCurrentGroup,
        () => void this.countAll(),
        { fireImmediately: true },
      ),
      reaction(
        () => this.parts.queue.unsent.every(({ error }) => error),
        // The server has the others now.
        (isAllSent) => isAllSent && this.countAgain(),
      ),
      reaction(
        () => this.parts.accounts.currentAccount?.timezoneOffset,
        // By the site's former clock, the newest entries were missing.
        () => void this.countAgain(),
      ),
      reaction(
        isInUse,
        (isOn) => {
          stopCounting?.()
          stopCounting = isOn ? this.countNowAndAgain() : undefined
        },
        { fireImmediately: true },
      ),
      () => stopCounting?.(),
    ]
    return () => stops.forEach((stop) => stop())
  }

  private countNowAndAgain() {
    const timer = setInterval(() => void this.countAll(), COUNT_AGAIN_AFTER)
    const stop = keepFresh(() => void this.countAgain())
    return () => {
      clearInterval(timer)
      stop()
    }
  }

  /** What a count under way has asked for already may have changed since. */
  private countAgain() {
    this.underWay = null
    return this.countAll()
  }

  /** Nobody can be expected to fill in a form that is gone. Without a connection nobody knows whether it is. */
  private removeRulesOfGoneForms() {
    const { allEventForms } = this.parts.forms
    const rules = this.rules.filter(({ formId }) => allEventForms.some(({ id }) => id === formId))
    if (allEventForms.length > 0 && rules.length < this.rules.length) this.setRules(rules)
  }

  private take(progress: readonly ExpectedEntryProgress[] | null) {
    this.progress = progress
    this.countedOn = new Date()
  }
}
