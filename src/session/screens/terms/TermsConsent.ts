import { observable } from 'mobx'

import { ITermsDocumentService, IUserService, type LoginAction, type TermsDocument, withTexts } from '@/api'
import { asAcceptedTerm, type OfflineStore } from '@/offline'
import { Fetched, observeFields } from '@/state'

type TermsStep = Extract<LoginAction, { type: 'termsdocumentloginaction' }>

/** The documents that a sign-in waits for, and which of them its user has accepted. */
export class TermsConsent {
  private readonly found = new Fetched<readonly TermsDocument[]>('[TERMS]')
  private readonly accepted = observable.set<number>()
  private readonly steps: readonly TermsStep[]
  private readonly offline: OfflineStore
  /** For a sign-in without a server. Then the device keeps the consent. */
  private readonly offlineAccountId: number | undefined

  constructor(steps: readonly TermsStep[], offline: OfflineStore, offlineAccountId?: number) {
    // One that names no document has nothing to accept.
    this.steps = steps.filter(({ value }) => value.documentId)
    this.offline = offline
    this.offlineAccountId = offlineAccountId
    observeFields(this, { except: ['found', 'offline', 'steps'] })
  }

  /** None until all of them are there: nobody accepts what can't be shown to them. */
  get documents() {
    return this.found.value
  }

  /** Why they aren't there. */
  get failure() {
    return this.found.failure
  }

  get username() {
    return this.steps.find(({ value }) => value.username)?.value.username
  }

  get isComplete() {
    return this.documents?.every(({ id }) => this.accepted.has(id)) ?? false
  }

  isAccepted(id: number) {
    return this.accepted.has(id)
  }

  load = () => this.found.fetch(() => this.fetch())

  toggle(id: number) {
    this.set(id, !this.accepted.has(id))
  }

  /** The user has accepted it on its own screen. */
  take(id: number) {
    this.set(id, true)
  }

  /** The server hears of a consent once the user goes on with it: until then a tick can be taken back. */
  async send() {
    if (this.offlineAccountId) return
    await Promise.all((this.documents ?? []).map(({ id }) => IUserService.acceptTermsDocument(this.username, id)))
  }

  private set(id: number, isAccepted: boolean) {
    if (this.offlineAccountId) this.offline.toggleOfflineTerm(id, isAccepted)
    if (isAccepted) this.accepted.add(id)
    else this.accepted.delete(id)
  }

  private async fetch() {
    if (this.offlineAccountId) {
      return this.offline.openOfflineAccount(this.offlineAccountId) ? this.offline.getOfflineTermsToAccept() : []
    }
    const answers = await Promise.all(this.steps.map(({ value }) => ITermsDocumentService.getById(value.documentId)))
    const documents = answers.flatMap((document) => (document ? withTexts(document, ['name', 'terms']) : []))
    if (documents.length < this.steps.length) throw new MissingTerms()
    this.offline.setTerms(documents.map(asAcceptedTerm))
    return documents
  }
}

/** The server wants something accepted that it doesn't have. */
export class MissingTerms extends Error {}
