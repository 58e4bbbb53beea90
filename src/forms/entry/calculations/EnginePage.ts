import { action, makeObservable, observableRef } from 'mobx'

import { inTime } from '@/api'
import type { WebViewHandle } from '@/platform/web-view'

import { type CalculationRequest, generateNewEventId, requestScript } from './calculationRequest'
import { calculationEngineScript } from './engineScript.generated'

/** Milliseconds. A lost answer would keep the form from being saved for as long as the app runs. */
export const LONGEST_WAIT = 15_000

/** What the page posts for each request. */
interface CalculationReply {
  eventId: string
  status: 'success' | 'error'
  message: string
  problems?: FormulaProblems
}

/** By the field's name, why its formula gave nothing. */
export type FormulaProblems = Readonly<Record<string, string>>

interface WaitingRequest {
  script: string
  settle: (reply: CalculationReply) => void
}

/** The hidden page that runs the engine. A request waits for the page to load, and is put again to one that replaces it. */
export class EnginePage {
  /** Each page has its own: a view whose process has died cannot be used again. */
  pageNumber = 0
  /** Of the newest answer. Whoever writes forms needs to know. */
  problems: FormulaProblems = {}
  private view: WebViewHandle | null = null
  private isLoaded = false
  private readonly requests = new Map<string, WaitingRequest>()

  constructor() {
    makeObservable(this, { pageNumber: observableRef, replace: action, problems: observableRef, receive: action })
  }

  readonly attach = (view: WebViewHandle | null) => {
    this.view = view
  }

  readonly start = () => {
    this.isLoaded = true
    this.view?.run(calculationEngineScript)
    for (const { script } of this.requests.values()) this.view?.run(script)
  }

  readonly replace = () => {
    this.isLoaded = false
    this.pageNumber += 1
  }

  readonly receive = (text: string) => {
    const reply = readReply(text)
    const request = reply && this.requests.get(reply.eventId)
    if (!request) return
    this.requests.delete(reply.eventId)
    this.problems = reply.problems ?? {}
    request.settle(reply)
  }

  /** The recalculated value of the entry, as JSON. */
  async calculate(request: CalculationRequest) {
    const eventId = generateNewEventId()
    const script = requestScript(eventId, request)
    const answer = new Promise<CalculationReply>((settle) => this.requests.set(eventId, { script, settle }))
    if (this.isLoaded) this.view?.run(script)
    try {
      const { status, message } = await inTime(answer, LONGEST_WAIT, 'the calculation engine')
      if (status === 'success') return message
      throw new Error(message)
    } finally {
      // It is still there when the page has fallen silent.
      if (this.requests.delete(eventId)) this.replace()
    }
  }
}

function readReply(text: string): CalculationReply | null {
  try {
    return JSON.parse(text)
  } catch {
    return null
  }
}
