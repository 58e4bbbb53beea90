import { observable } from 'mobx'

import { observeFields } from '@/state'

/** One sync of one form or several, and how far it has come. */
export class SyncRun {
  /** The id of the account's store; null before the run has begun. */
  account: string | null = null
  began = 0
  /** Something has to arrive the next time. */
  hasFailed = false
  /** The server has refused something, and may take it when somebody has mended why. */
  hasRefusals = false
  /** Nothing more would arrive, or there is no more time. */
  isStopped = false
  completed = 0
  readonly total = observable({ current: 0 })
  private readonly expected = new Map<string, number>()

  constructor() {
    observeFields(this, { except: ['total', 'expected'] })
  }

  begin(account: string | null) {
    this.account ??= account
    this.began ||= Date.now()
  }

  /** One that has not begun yet may become anybody's. */
  isOf(account: string | null) {
    return this.account === null || this.account === account
  }

  /** One more entry has had its turn. */
  advance() {
    this.completed += 1
  }

  /** A better count of a form's entries takes the place of the one before. */
  expect(formName: string, count: number) {
    this.total.current += count - (this.expected.get(formName) ?? 0)
    this.expected.set(formName, count)
  }

  fail() {
    this.hasFailed = true
  }

  refuse() {
    this.hasRefusals = true
  }

  /** Before its next step. */
  stop() {
    this.isStopped = true
    this.hasFailed = true
  }
}
